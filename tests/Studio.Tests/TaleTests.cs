namespace Studio.Tests;

/// <summary>Two books and a chapter.</summary>
public sealed class TaleTests : BuildTest
{
    private const string Second = "TaleCommonData\n  talePelicanIdentifier 1\n  hubPosition 1\n  prerequisiteTaleIds [0]\n";

    private const string Chapter = """
        TaleChapterData
          bundledTaleTemplate one Yard SceneObject
          chapterPelicanIdentifier 0
          opening
            - narrator: It rained.
          tasks
            - task "Light the lamp"
              cost 1
              beats
                - Wick (glad): Light: at last!
                - change LampLeft Bench
        """;

    public TaleTests()
    {
        Write("config/tales.config", "features.tales.tale_0.enabled yes\nfeatures.tales.tale_1.enabled yes");
        Write("templates/people/Wick.template", "object Wick");
        Write("bundles/one/templates/Yard.template", "object Yard\n  use tales/Thing as LampLeft\n  use tales/Bench");
        Write("bundles/one/data/tale.data", "# The first.\nTaleCommonData\n  talePelicanIdentifier 0\n  hubPosition 0\n  prerequisiteTaleIds []");
        Write("bundles/two/data/tale.data", Second);
        Write("bundles/one/data/yard.data", Chapter);
        Build();
    }

    [Theory]
    [InlineData("[0]", "[1]", 4, "it can never be opened")]
    [InlineData("[0]", "[3]", 4, "it can never be opened")]
    [InlineData("hubPosition 1", "hubPosition 0", 3, "stands in this place already")]
    [InlineData("Identifier 1", "Identifier 0", 2, "is tale 0 already")]
    [InlineData("Identifier 1", "Identifier 5", 2, "features.tales.tale_5")]
    public void A_book_that_nobody_could_open_is_refused(string right, string wrong, int line, string reason)
    {
        Write("bundles/two/data/tale.data", Second.Replace(right, wrong));
        AssertMistake("bundles/two/data/tale.data", line, reason);
    }

    [Theory]
    [InlineData("(glad)", "(happy)", 10, "nobody can look happy; write glad or troubled")]
    [InlineData("Wick (", "Wik (", 10, "nobody is called Wik; did you mean Wick?")]
    [InlineData("narrator:", "narrator", 5, "write \"Wick: words\"")]
    [InlineData("LampLeft", "LmapLeft", 11, "no LmapLeft on the stage; did you mean LampLeft?")]
    [InlineData("Yard", "Yrad", 2, "no such template")]
    [InlineData("cost 1", "cost -1", 8, "costs no less than 0")]
    [InlineData("Identifier 0", "Identifier 0\n  nextChapterIdentifier 4", 4, "no chapter 4")]
    [InlineData("lamp\"", "lamp", 7, "a quote begins here")]
    public void A_slip_in_the_play_is_named_with_its_line(string right, string wrong, int line, string reason)
    {
        Write("bundles/one/data/yard.data", Chapter.Replace(right, wrong));
        AssertMistake("bundles/one/data/yard.data", line, reason);
    }
}
