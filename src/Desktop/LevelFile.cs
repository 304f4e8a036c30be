using System;
using System.Collections.Generic;
using System.IO;
using Engine;
using Game;

namespace Desktop;

/// <summary>Plays the level in a file, and plays it anew whenever somebody has changed the file.</summary>
internal sealed class LevelFile : Component
{
    private const float SecondsBetweenLooks = 0.5f;

    public static void Play(string path)
    {
        var file = new SceneObject("LevelFile").AddComponent<LevelFile>();
        World.Current.Scenes.Persist(file.SceneObject);
        file.StartRoutine(Watch(path));
    }

    private static IEnumerator<Wait> Watch(string path)
    {
        var played = DateTime.MinValue;
        while (true)
        {
            // Between two moves nothing is under way that another level would cut off.
            var written = File.GetLastWriteTimeUtc(path);
            if (written != played && SessionAssistant.main != null && SessionAssistant.main.IsWaitingForMove)
            {
                played = written;
                EditorConnection.Instance.LoadEditorLevel(File.ReadAllText(path));
            }

            yield return Wait.RealSeconds(SecondsBetweenLooks);
        }
    }
}
