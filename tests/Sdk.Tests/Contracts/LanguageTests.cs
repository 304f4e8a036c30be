using System.Linq;
using Contracts.Language;
using Contracts.Model;
using Contracts.Output;

namespace Sdk.Tests.Contracts;

/// <summary>What the contract language refuses, and where it points.</summary>
public class LanguageTests
{
    private const string Head = "namespace A\n";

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
    public void Refuses(string text, int line, int column, string message)
    {
        var fault = Assert.Throws<ContractException>(() => Generate(Head + text));
        Assert.Contains(message, fault.Message);
        Assert.Equal((line, column), (fault.Place.Line, fault.Place.Column));
    }

    [Fact]
    public void A_name_is_looked_for_at_home_first_and_then_in_the_namespaces_in_use()
    {
        const string b = "namespace B\nrecord T {}\nrecord Home {}";
        const string c = "namespace C\nrecord T {}";
        Assert.Contains("global::A.Home Home", Generate("namespace A\nuse B\nrecord Home {}\nrecord R { home: Home }", b));
        Assert.Contains("global::C.T T", Generate("namespace A\nuse B\nrecord R { t: C.T }", b, c));
        var fault = Assert.Throws<ContractException>(() => Generate("namespace A\nuse B\nuse C\nrecord R { t: T }", b, c));
        Assert.Equal("T can be B.T or C.T", fault.Message);
        Assert.Contains("global::C.T T", Generate("namespace A\nuse B\nuse C\nuse C.T\nrecord R { t: T }", b, c));
    }

    private static string Generate(params string[] files)
    {
        var library = new Library([.. files.Select((text, i) => Parser.Parse($"{i}.contract", text))]);
        return string.Concat(library.Declarations.Select(d => ContractOutput.Generate(library, d)));
    }
}
