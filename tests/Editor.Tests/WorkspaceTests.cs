using System;
using System.IO;
using System.Linq;
using Engine;
using Match3Editor;

namespace Game.Tests.Editor;

public sealed class WorkspaceTests : EditorTest
{
    [Fact]
    public void ANewLevelAsksForItsNameOnceAndReplacesNoFileUnasked()
    {
        var path = SaveNew("first");
        Put("piece_torch", 1, 1);
        StepUntil(() => Active.tab!.GetComponentInChildren<Text>()!.Value == "*first");
        Press(Key.LeftControl, Key.S);
        Assert.Equal((null, "first"), (Dialogue, Active.tab!.GetComponentInChildren<Text>()!.Value));
        if (!OperatingSystem.IsWindows())
            Assert.True(File.GetUnixFileMode(path).HasFlag(UnixFileMode.GroupRead));

        SaveNew("first");
        Assert.Contains("torch", File.ReadAllText(path));
        Press(Key.Enter);
        Assert.DoesNotContain("torch", File.ReadAllText(path));
    }

    [Fact]
    public void SeveralFilesOpenInTabsThatKeepTheirOwnHistory()
    {
        foreach (var name in new[] { "a", "b", "c" })
        {
            SaveNew(name);
            Press(Key.LeftControl, Key.W);
        }

        Press(Key.LeftControl, Key.O);
        World.Input.Press(Key.LeftControl);
        Array.ForEach(["a.level", "b.level", "c.level"], name => Click(name));
        World.Input.Release(Key.LeftControl);
        Click("Files/OkButton");
        Assert.Equal(["a", "b", "c"], Workspace.levels.Select(level => level.name));

        Put("piece_torch", 1, 1);
        Press(Key.LeftControl, Key.Right);
        Press(Key.LeftControl, Key.Z);
        Assert.Equal(("a", true), (Active.name, Workspace.levels[2].isUnsaved));
        Press(Key.LeftControl, Key.W);
        Assert.Equal("b", Active.name);
        Workspace.Open([Path.Combine(Desk, "c.level")]);
        Press(Key.LeftControl, Key.Z);
        Assert.Equal(("c", 2, false), (Active.name, Workspace.levels.Count, Workspace.IsThereAnyUnsavedLevel()));

        Workspace.Open([Path.Combine(Desk, "gone.level"), Path.Combine(Desk, "a.level")]);
        Assert.Equal((2, 1), (Workspace.levels.Count, TakeErrors().Count));
    }

    [Fact]
    public void ANumberThatIsStillBeingTypedIsNeverLost()
    {
        var path = SaveNew("first");
        Retype("7");
        Press(Key.LeftControl, Key.S);
        Assert.Contains("Bean 7", File.ReadAllText(path), StringComparison.Ordinal);

        Retype("8");
        World.Quit();
        Assert.False(World.HasQuit);
        Step(2);
        Press(Key.Escape);
        Press(Key.LeftControl, Key.S);

        Retype("9");
        Press(Key.LeftControl, Key.W);
        Assert.Equal("CloseLevel", Dialogue);
        Press(Key.Escape);

        Retype("10");
        New();
        Assert.Equal((10, 0), (Workspace.levels[0].boards[0].targets[0].count, Active.logData.operationList.Count));

        void Retype(string number)
        {
            Click("Count");
            Press(Key.LeftControl, Key.A);
            World.Input.Type(number);
            Step();
        }
    }

    [Fact]
    public void ALevelThatCannotBeWrittenStaysOpen()
    {
        var path = SaveNew("first");
        var before = File.ReadAllText(path);

        // Blocks the temporary file of the save. Unlike a write-protected folder, this stops an administrator too.
        Directory.CreateDirectory(path + ".new");
        Put("piece_torch", 1, 1);
        Press(Key.LeftControl, Key.W);
        Assert.Equal("CloseLevel", Dialogue);
        Press(Key.Enter);
        Assert.Contains("Exception when saving " + path, Assert.Single(TakeErrors()));
        Assert.Equal(("piece_torch", true, before), (At(1, 1)["piece"], Active.isUnsaved, File.ReadAllText(path)));

        Press(Key.LeftControl, Key.W);
        Click("DontSaveButton");
        Assert.Empty(Workspace.levels);
    }

    [Fact]
    public void CancellingTheCloseQuestionKeepsALevelSavedMeanwhile()
    {
        SaveNew("first");
        Put("piece_torch", 1, 1);
        Press(Key.LeftControl, Key.W);
        Press(Key.LeftControl, Key.S);
        Assert.Equal("CloseLevel", Dialogue);
        Press(Key.Escape);
        Assert.Equal((null, "piece_torch"), (Dialogue, At(1, 1)["piece"]));
    }

    [Fact]
    public void QuittingShowsAHiddenEditorAndAsksAboutUnsavedLevels()
    {
        SaveNew("first");
        Put("piece_torch", 1, 1);
        EditorConnection.ShowHideIntegreatedEditor(Root.SceneObject.Scene!);
        World.Quit();
        Step(2);
        Assert.Equal((false, true, "Quit"), (World.HasQuit, Root.IsActiveAndEnabled, Dialogue));
        Press(Key.Escape);
        Assert.False(World.HasQuit);
        World.Quit();
        Press(Key.Enter);
        Assert.True(World.HasQuit);
    }

    [Fact]
    public void BoardsCanBeAddedWithAChosenSizeAndDeleted()
    {
        New();
        (Active.config.supportMultiBoard, Active.config.minRowColCount) = (true, 4);
        Workspace.UpdateWorkspaceElements(Active);
        Click("AddBoardButton");
        Find.Object("RowDropdown")!.GetComponent<Dropdown>()!.Value = 1;
        Press(Key.Enter);
        Assert.Equal((5, 8), (Active.boards[1].rowCount, Active.boards[1].colCount));
        Find.Object("Board 0/BoardDeleteButton")!.GetComponent<Button>()!.Click();
        Assert.Equal(5, Assert.Single(Active.boards).rowCount);
    }

    private string SaveNew(string name)
    {
        New();
        Press(Key.LeftControl, Key.S);
        Type(name);
        return Path.Combine(Desk, name + ".level");
    }
}
