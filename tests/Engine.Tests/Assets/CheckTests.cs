using System.Collections.Generic;
using System.IO;

namespace Engine.Tests.Assets;

public class CheckTests : ContentTest
{
    [Fact]
    public void ContentCheckListsEveryFaultWithItsLineAndRunsNoContentCode()
    {
        var folder = Directory.CreateTempSubdirectory().FullName;
        Write("art/ui/panel.svg", "");
        Write("texts/English.texts", "known \"Known\"\nstars \"{0} {star|stars}\"\nbold \"<b>Bold</b>\"\n");
        Write("texts/German/all.texts", "known \"Bekannt\"\nstars \"{0} {Stern|Sterne}\"\nbold \"Fett\"\nold \"Alt\"\n\"A quiet street.\" \"Eine stille Straße.\"\n");
        Write("templates/Good.template", "object Good\n  Signed\n    sprite ui/panel\n    key known\n    sound none\n");
        Write("templates/Bad.template", "object Bad\n  Signed\n    sprite ui/panl\n    key unknown\n    sound pop\n  Signed\n  Sined\n");
        Write("templates/note.txt", "");
        Write("data/Loud.data", "Loud\n  volume high\n");
        Write("clips/nod.clip", "tracks\n  - @Head:Transform.angle [0 0]\n  - @.:Transform.angel [0 0]\n");
        Write("clips/door.machine", "parameters\n  - { name open, type Trigger }\nlayers\n  - states\n      - name Shut\n        transitions\n          - to Open\n            conditions [open]\n          - to Ajar\n            conditions [push]\n      - name Open\n");
        Write("templates/Doll.template", "object Doll\n  ClipPlayer\n    clips [nod]\n    playOnEnable nodd\n");
        Write("scenes/Main.scene", "use Good\n  Signed\n    sprit none\nuse Bat\n");
        Write("bundles/night/templates/Owl.template", "object Owl\n  Signed\n    sprite ui/panel\n    key known\nobject Two\n");
        Write("data/Far.data", "Far\n  bird night Owl\n  nest night Nest\n  moon day Moon\n");
        Write("data/Street.data", "Street\n  houses\n    - { name Mill }\n    - { name Inn, opposite Mill }\n    - { name Barn, opposite Mil }\n");
        Write("templates/Post.template", "object Post\n  Postman\n    rounds\n      - @Post:Postman.Visit Inn\n      - @Post:Postman.Visit In\n");
        Write("templates/Bell.template", "object Bell\n  Postman\n    rounds\n    Rounds\n      - @Bell:Postman.Visit Inn\n");
        Write("clips/walk.clip", "tracks\n  - @.:Transform.angle [0 0]\nevents\n  - 0 Visit Inn\n  - 0 Visit Ruin\n  - 0 Retire\n  - 0 Vist Inn\n");
        Write("templates/Walker.template", "object Walker\n  Postman\n  ClipPlayer\n    clips [walk]\n");
        var faults = ContentCheck.Run(folder, new(typeof(House), "Mill", "Town.Eat"), new(typeof(House), "Tent", "Town.Camp"), new(typeof(House), "Tent", "Town.Pitch", IsGiven: true), new(typeof(House), "Hut", "Town.Sleep"));
        Assert.Equal(
            [
                $"{folder}/bundles/night/templates/Owl.template:5: a template holds one object; put this one below the first",
                $"{folder}/clips/door.machine:9: door has no parameter push",
                $"{folder}/clips/door.machine:9: door has no state Ajar",
                $"{folder}/data/Far.data:3: night has no SceneObject Nest",
                $"{folder}/data/Far.data:4: there is no bundle day",
                $"{folder}/data/Loud.data:2: \"high\" is no number",
                $"{folder}/data/Street.data:4: German lacks Inn, and 1 more from this file",
                $"{folder}/data/Street.data:5: there is no House Mil",
                $"{folder}/scenes/Main.scene:3: Signed has no member sprit",
                $"{folder}/scenes/Main.scene:4: there is no template Bat",
                $"{folder}/templates/Bad.template:3: there is no Sprite ui/panl",
                $"{folder}/templates/Bad.template:4: there is no text unknown",
                $"{folder}/templates/Bad.template:5: there is no AudioClip pop",
                $"{folder}/templates/Bad.template:6: Signed needs a Key",
                $"{folder}/templates/Bad.template:6: Signed needs a Sprite",
                $"{folder}/templates/Bad.template:7: there is no component Sined",
                $"{folder}/templates/Bell.template:3: nothing stands behind rounds, or below it",
                $"{folder}/templates/Bell.template:4: Rounds stands here twice, and only this one counts",
                $"{folder}/templates/Doll.template:2: Doll has no clip nodd",
                $"{folder}/templates/Doll.template:2: nod cannot drive angel: Transform has no number angel",
                $"{folder}/templates/Doll.template:2: nod cannot drive angle: there is no object Head",
                $"{folder}/templates/Post.template:5: there is no House In",
                $"{folder}/templates/Walker.template:3: there is no House Ruin",
                $"{folder}/templates/Walker.template:3: walk calls Vist, and nobody who plays it has that",
                $"{folder}/templates/Walker.template:3: walk may not call Postman.Retire",
                $"{folder}/templates/note.txt: nobody reads a file with this ending here",
                $"{folder}/texts/German/all.texts:3: bold has other places or marks in English",
                $"{folder}/texts/German/all.texts:4: no other language has old",
                "Town.Sleep: there is no House Hut",
            ],
            faults);
        Directory.Delete(folder, recursive: true);

        void Write(string entry, string text)
        {
            Directory.CreateDirectory(Path.GetDirectoryName(Path.Combine(folder, entry))!);
            File.WriteAllText(Path.Combine(folder, entry), text);
        }
    }

    private sealed class Signed : Component
    {
        [Required] public Sprite Sprite;
        [Required, TextKey] public string Key;
        public AudioClip? Sound;
    }

    private sealed class House
    {
        [Identity] public string Name = "";
        [NameOf(typeof(House))] public string Opposite = "";
    }

    private sealed class Street : DataAsset, IHasSentences
    {
        public List<House> Houses = [];

        public IEnumerable<string> Sentences => ["A quiet street.", "Barn", "Inn"];
    }

    private sealed class Postman : Component
    {
        public List<BoundCall> Rounds = [];

        [Operation] public void Visit([NameOf(typeof(House))] string house) => throw new System.InvalidOperationException(house);

        public void Retire() { }
    }

    private sealed class Far : DataAsset
    {
        public Template? Bird, Nest, Moon;
    }

    private sealed class Template(string assetBundleName = "", string assetName = "") : IBundledAsset
    {
        public string AssetBundleName { get; set; } = assetBundleName;
        public string AssetName { get; set; } = assetName;
        public System.Type AssetType => typeof(SceneObject);
    }

    private sealed class Loud : DataAsset
    {
        public float Volume;

        protected override void OnLoaded() => throw new System.InvalidOperationException("too loud");

        protected override void OnUnloaded() => throw new System.InvalidOperationException("still too loud");
    }
}
