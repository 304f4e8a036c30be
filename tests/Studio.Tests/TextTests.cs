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
}
