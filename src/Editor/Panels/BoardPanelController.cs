namespace Match3Editor;

/// <summary>Lets a board be deleted, in games whose levels have several.</summary>
public sealed class BoardPanelController : Component
{
    public void DeleteBoard(SceneObject deleteButtonRef) => GetComponentInParent<LevelPanelController>()!.ChangeBoards(
        level => level.boards.RemoveAll(board => board.container == deleteButtonRef.Transform.Parent!.SceneObject));

    protected override void OnCreated()
    {
        var button = SceneObject.Child("BoardDeleteButton");
        button.Active = EditorAssistant.Instance.GetActiveLevelConfig() is GameConfig { supportMultiBoard: true };
        button.GetComponent<Button>()!.OnClick.AddListener(() => DeleteBoard(button));
    }
}
