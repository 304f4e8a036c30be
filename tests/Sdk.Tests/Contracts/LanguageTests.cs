using System.Linq;
using Contracts.Language;
using Contracts.Model;
using Contracts.Output;

namespace Sdk.Tests.Contracts;

/// <summary>The errors that the contract language reports, and their positions.</summary>
public class LanguageTests
{
    private const string Head = "namespace A\n";

    private static readonly string[] Others = ["namespace B\nrecord T {}\nrecord U {}", "namespace C\nrecord T {}"];

    [Theory]
    [InlineData("record B { a: Missing }", 1, 14, "there is no Missing")]
    [InlineData("record B { a, a }", 1, 14, "\"a\" is there already")]
    [InlineData("enum B { X X }", 1, 11, "\"X\" is there already")]
    [InlineData("record B {}\nenum B { X }", 2, 5, "B is defined twice")]
    [InlineData("mixin M { a: int32 }\nrecord B : M { a: int64 }", 2, 7, "\"a\" is not as in M")]
    [InlineData("mixin M { a }\nrecord B : M { a? }", 2, 7, "\"a\" is not as in M")]
    [InlineData("mixin M { a }\nrecord B : M { b }", 2, 7, "B lacks the key \"a\" of M")]
    [InlineData("mixin M : M {}", 1, 6, "M includes itself")]
    [InlineData("record M {}\nrecord B : M {}", 2, 11, "M is no mixin")]
    [InlineData("record B { a: {Flag: int32} }\nrecord Flag {}", 1, 15, "the key of a map is")]
    [InlineData("record B { a b }", 1, 13, "expected \"}\", found \"b\"")]
    [InlineData("table B {}", 1, 0, "\"table\" is no kind of definition")]
    [InlineData("record b {}", 1, 7, "begins with a capital letter")]
    [InlineData("choice B {}", 1, 7, "B holds nothing")]
    [InlineData("record B { a; b }", 1, 12, "\";\" means nothing here")]
    [InlineData("service S { do() }", 1, 17, "expected \"->\", found \"}\"")]
    [InlineData("service S { do() -> Bad: B }\nrecord B {}", 1, 27, "expected \"|\"")]
    [InlineData("record B { // ends\n", 2, 0, "expected a key, found the end of the file")]
    public void An_error_is_reported_with_its_line_and_column(string text, int line, int column, string message)
    {
        var fault = Assert.Throws<ContractException>(() => Generate(Head + text));
        Assert.Contains(message, fault.Message);
        Assert.Equal((line, column), (fault.Place.Line, fault.Place.Column));
    }

    [Fact]
    public void A_type_of_another_namespace_is_found_through_use_or_by_its_full_name()
    {
        Assert.Contains("global::B.T T", Generate(Head + "use B { T }\nrecord R { t: T }", Others));
        Assert.Contains("global::C.T T", Generate(Head + "use B { T }\nrecord R { t: C.T }", Others));
    }

    [Theory]
    [InlineData("use B\nrecord R { t: T }", "expected \"{\"")]
    [InlineData("use B { T }\nrecord R { u: U }", "there is no U")]
    [InlineData("use B { V }", "there is no B.V")]
    [InlineData("use B { T }\nuse C { T }", "\"T\" is there already")]
    [InlineData("use B { T }\nrecord T {}", "\"T\" is there already")]
    public void An_imported_name_that_is_unknown_or_ambiguous_is_refused(string text, string message) =>
        Assert.Contains(message, Assert.Throws<ContractException>(() => Generate(Head + text, Others)).Message);

    private static string Generate(string file, params string[] others) => Generate([file, .. others]);

    private static string Generate(string[] files)
    {
        var library = new Library([.. files.Select((text, i) => Parser.Parse($"{i}.contract", text))]);
        return string.Concat(library.Declarations.Select(d => ContractOutput.Generate(library, d)));
    }
}
