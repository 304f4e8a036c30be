namespace Match3Editor;

public enum OperationType
{
    Brush,
    Erase,
    Select,
    TextEdit,
    DropdownSelect,
    Toogle,
    SpawnGroupChange,
    TargetChange,
    BoardAddRemove,
    LevelPropertiesChange,
    CopyPaste,
    SelectionErase,
}

/// <summary>One change, with copies of what it touched from before and after. What its members hold depends on its type.</summary>
public sealed record UndoRedoData(object target, OperationType type, object oldValue, object newValue, object? customData1, object? customData2);

/// <summary>The history of one level.</summary>
public sealed class UndoRedoLogData
{
    public readonly List<UndoRedoData> operationList = [];

    /// <summary>The last step that is in effect; those behind it can be redone.</summary>
    public int currentStateIndex = -1;
}
