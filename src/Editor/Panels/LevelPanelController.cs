namespace Match3Editor;

/// <summary>Holds the boards of one level side by side.</summary>
public sealed class LevelPanelController : Component, IPointerClick
{
    public void AddBoardToLevel(int row, int col) => ChangeBoards(level => level.CreateStandartLayoutForBoard(level.CreateBoard(row, col)));

    public void ResetScrollViewPosition() => GetComponent<ScrollView>()!.HorizontalPosition = 0.5f;

    public void OnPointerClick(PointerEvent pointer)
    {
        if (pointer.Button != MouseButton.Left || (pointer.Target != null && pointer.Target.GetComponentInParent<Control>() != null))
            return;
        SpawnGroupAssistant.Instance.ClosePanels();
        ToolboxAssistant.Instance.ClearSelection();
    }

    internal void ChangeBoards(Action<Level> edit)
    {
        var level = LevelAssistant.Instance.GetActiveLevel()!;
        var before = Match3EditorUtility.DeepCopy(level.boards);
        ToolboxAssistant.Instance.ClearSelectedObjectsList();
        edit(level);
        level.UpdateBoards();
        UndoRedoAssistant.Instance.CreateUndoRedoLog(level.boards, OperationType.BoardAddRemove, before, Match3EditorUtility.DeepCopy(level.boards));
        ResetScrollViewPosition();
    }
}
