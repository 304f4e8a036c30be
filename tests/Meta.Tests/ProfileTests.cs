using System;
using System.IO;

namespace Game.Tests.Meta;

/// <summary>The player's progress when its file is in trouble.</summary>
public class ProfileTests : WholeGameTest
{
    private const string FarOn = """{ "CurrentLevel": 17, "Items": null }""";

    [Fact]
    public void WhatIsMissingFromAProfileBeginsAnew()
    {
        File.WriteAllText(Profile, FarOn);
        Assert.Equal((17, 0), (ApiManager.Instance.CurrentLevel, ApiManager.Instance.GetItemQuantity(Boost.ID.IGB_ARROW)));
    }

    [Theory]
    [InlineData("")]
    [InlineData("\0\0\0\0")]
    [InlineData("""{ "CurrentLevel": 17, "Items": { "igb""")]
    [InlineData("""{ "CurrentLevel": 17, "Gold": 99999999999 }""")]
    public void ADamagedProfileIsPutAsideBeforeANewOneTakesItsPlace(string damaged)
    {
        File.WriteAllText(Profile, damaged);
        ApiManager.Instance.CurrentLevel++;
        ApiManager.Instance.Save();
        Assert.Contains("damaged", Assert.Single(TakeErrors()), StringComparison.Ordinal);
        Assert.Equal(damaged, File.ReadAllText(Assert.Single(Directory.GetFiles(World.Platform.DataFolder, "*.damaged-*"))));
        Assert.Contains("\"CurrentLevel\": 2,", File.ReadAllText(Profile), StringComparison.Ordinal);
    }

    [Fact]
    public void AProfileThatWasOutOfReachAtTheStartIsNeverWrittenOver()
    {
        File.WriteAllText(Profile, FarOn);
        using (File.Open(Profile, FileMode.Open, FileAccess.ReadWrite, FileShare.None))
            Assert.Equal(1, ApiManager.Instance.CurrentLevel);
        ApiManager.Instance.Save();
        Assert.Contains("cannot be read", Assert.Single(TakeErrors()), StringComparison.Ordinal);
        Assert.Equal(FarOn, File.ReadAllText(Profile));
    }

    [Fact]
    public void ALevelIsPlayedWhileSavesFailAndTheNextSaveKeepsItsWin()
    {
        var inTheWay = Directory.CreateDirectory(Profile + ".new");
        Open(level: 1);
        StepIntoLevel();
        Win();
        Assert.Contains(TakeErrors(), error => error.Contains("cannot be saved", StringComparison.Ordinal));
        inTheWay.Delete();
        ApiManager.Instance.Save();
        Assert.Contains("\"CurrentLevel\": 2,", File.ReadAllText(Profile), StringComparison.Ordinal);
    }
}
