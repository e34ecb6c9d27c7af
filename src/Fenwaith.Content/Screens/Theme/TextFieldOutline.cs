namespace Fenwaith.Content;

/// <summary>The outline of a text field: highlighted during typing, and red if the text is wrong.</summary>
public sealed class TextFieldOutline : Component, IEntryField
{
    public required TextEntry Entry { get; init; }
    public required RoundedPanel Background { get; init; }

    public Label? ErrorLabel { get; set; }

    private string? _rejectedText;
    private (bool HasFocus, bool IsRejected)? _shownState;

    /// <summary>Shows what is wrong with the text, until the player changes it.</summary>
    public void ShowError(string reason)
    {
        _rejectedText = Entry.Text;
        ErrorLabel?.Text = reason;
        ErrorLabel?.Node.IsOn = true;
    }

    public void ClearError()
    {
        _rejectedText = null;
        ErrorLabel?.Node.IsOn = false;
    }

    public override void OnFrame()
    {
        if (_rejectedText != null && _rejectedText != Entry.Text) ClearError();
        var state = (Entry.HasFocus, IsRejected: _rejectedText != null);
        if (_shownState == state) return;
        _shownState = state;
        Background.BorderColor = Background.BorderBottomColor = GetBorderColor(state);
        Background.BorderWidth = state.IsRejected || state.HasFocus ? 2 : 1.25f;
    }

    private static Color GetBorderColor((bool HasFocus, bool IsRejected) state) => state switch
    {
        { IsRejected: true } => Theme.DangerColor,
        { HasFocus: true } => Theme.PrimaryColor,
        _ => Color.White.Fade(0.14f),
    };
}
