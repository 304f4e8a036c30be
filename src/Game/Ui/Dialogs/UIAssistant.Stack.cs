using System.Text;

namespace Game;

/// <summary>The pages that were shown, and the way back through them.</summary>
public partial class UIAssistant
{
    /// <summary>The last one is on top. The same dialog may be in it several times.</summary>
    private readonly List<Dialog> _stack = [];

    /// <summary>The popup that was shown last, until it is closed with <see cref="HidePopup"/>.</summary>
    [Engine.Runtime]
    public Dialog? CurrentPopup { get; set; }

    public Dialog? CurrentDialog => _stack.Count == 0 ? null : _stack[^1];

    public string CurrentDialogName => CurrentDialog?.Name ?? "";

    public string CurrentPopupName => CurrentPopup?.Name ?? "";

    /// <summary>One that a page has covered does not count, or the back key would wait for it for ever.</summary>
    public bool isThereAnyPopup() => CurrentPopup != null && CurrentPopup.Panels.Exists(ActivePanelsNames.Contains);

    public int GetDialogStackCount() => _stack.Count;

    public bool StackContainsDialog([NameOf(typeof(Dialog))] string name) => GetDialog(name) is { } dialog && _stack.Contains(dialog);

    /// <summary>For reports.</summary>
    public string GetUiStack()
    {
        var text = new StringBuilder("uiStack=");
        foreach (var dialog in _stack)
            text.Append(',').Append(dialog.Name);
        return text.ToString();
    }

    public void HideCurrentPage()
    {
        if (CurrentDialog != null)
            HideDialog(CurrentDialog, immediate: false, updateStack: true);
    }

    /// <summary>Closes the page on top and brings back the one below.</summary>
    public void ShowPreviousDialog()
    {
        HideCurrentPage();
        if (CurrentDialog != null)
            ShowDialog(CurrentDialog);
    }

    /// <summary>Closes a page wherever it lies. If that is on top, the one below comes back, which another may have covered.</summary>
    public void LeaveDialog([NameOf(typeof(Dialog))] string name)
    {
        if (CurrentDialogName == name)
            ShowPreviousDialog();
        else
            HideDialog(name);
    }

    /// <summary>Hides nothing.</summary>
    public void RemoveDialogFromStack([NameOf(typeof(Dialog))] string name)
    {
        if (GetDialog(name) is { } dialog)
            _stack.Remove(dialog);
    }

    /// <summary>Hides nothing.</summary>
    public void ClearStack() => _stack.Clear();
}
