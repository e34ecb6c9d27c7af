namespace Fenwaith.Content;

/// <summary>The outline of a text field: highlighted while the player types, red while something is wrong with the text.</summary>
public sealed class EntryLook : Component, IEntryField
{
    public required TextEntry Entry { get; init; }
    public required RoundBox Plate { get; init; }

    /// <summary>The error message below the field.</summary>
    public Label? Problem { get; set; }

    private string? _refused;
    private (bool HasFocus, bool IsWrong)? _shown;

    /// <summary>Shows what is wrong with the text, until the player changes it.</summary>
    public void Refuse(string reason)
    {
        _refused = Entry.Text;
        Problem?.Text = reason;
        Problem?.Node.IsOn = true;
    }

    public void Accept()
    {
        _refused = null;
        Problem?.Node.IsOn = false;
    }

    public override void Frame()
    {
        if (_refused != null && _refused != Entry.Text) Accept();
        var now = (Entry.HasFocus, IsWrong: _refused != null);
        if (_shown == now) return;
        _shown = now;
        Plate.BorderColor = Plate.LineBottom = ColorOf(now);
        Plate.LineWidth = now.IsWrong || now.HasFocus ? 2 : 1.25f;
    }

    private static Color ColorOf((bool HasFocus, bool IsWrong) state) => state switch
    {
        { IsWrong: true } => Theme.Bad,
        { HasFocus: true } => Theme.Action,
        _ => Color.White.Fade(0.14f),
    };
}
