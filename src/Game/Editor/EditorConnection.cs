using System;
using Engine;

namespace Game;

/// <summary>Takes the levels that a designer is working on, and lets them be played at once.</summary>
public sealed class EditorConnection : MonoSingleton<EditorConnection>
{
    /// <summary>Plays a level from its property list. One that cannot be read leaves everything as it is.</summary>
    public void LoadEditorLevel(string levelData)
    {
        try
        {
            Level.LoadEditorLevel(LevelLayoutParser.ImportFromSource(levelData, -1));
        }
        catch (Exception fault)
        {
            Log.ErrorException("This level cannot be played: {0}", fault.Message);
        }
    }
}
