using Engine;
using Engine.Tests.Assets;

namespace Game.Tests.Editor;

public class PackTests : GameTest
{
    [Fact]
    public void ServerPackCannotUseEditorComponents()
    {
        Write(("templates/Tool.template", "object Tool\n  LevelAssistant\n"));
        Assets.Load<SceneObject>("Tool");
        Assert.Empty(TakeErrors());

        var pack = new MemoryFiles("party");
        pack.Texts["templates/Guest.template"] = "object Guest\n  LevelAssistant\n  use Tool\n";
        AssetBundle.Open(pack).Load<SceneObject>("Guest");
        Assert.Equal(
            ["party/templates/Guest.template:2: there is no component LevelAssistant", "core/templates/Tool.template:2: there is no component LevelAssistant"],
            TakeErrors());
    }
}
