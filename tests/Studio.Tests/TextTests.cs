using System.IO;
using System.Text;

namespace Studio.Tests;

public sealed class TextTests : BuildTest
{
    [Theory]
    [InlineData("play \"Play", "a quote begins here and never ends")]
    [InlineData("play Play", "the text in quotes")]
    [InlineData("ok \"All right\"", "there is a text ok already")]
    public void A_slip_is_named_with_its_line(string line, string reason)
    {
        Write("texts/English/a.texts", "ok \"OK\"");
        Write("texts/English/b.texts", "no \"No\"\n" + line);
        Write("texts/German.texts", "ok \"Gut\"");
        AssertMistake("texts/English/b.texts", 2, reason);
    }

    [Fact]
    public void Letters_of_another_encoding_are_refused()
    {
        Write("texts/German.texts", "ok \"Gut\"\n");
        File.AppendAllText(Path.Combine(Content, "texts", "German.texts"), "tale \"Märchen\"", Encoding.Latin1);
        AssertMistake("texts/German.texts", 2, "save the file as UTF-8");
    }
}
