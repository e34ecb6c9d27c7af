namespace Fenwaith.Content;

/// <summary>Shows some nodes only while the pointer is over a button, and hides other nodes during that time.</summary>
public sealed class HoverParts : Component
{
    public required Button Button { get; init; }
    public required IReadOnlyList<Node> ShownOnHover { get; init; }
    public IReadOnlyList<Node> HiddenOnHover { get; init; } = [];

    private bool? _wasPointed;

    public override void Created() => Show();
    public override void Frame() => Show();

    private void Show()
    {
        if (_wasPointed == Button.IsHovered) return;
        _wasPointed = Button.IsHovered;
        foreach (var part in ShownOnHover) part.IsOn = Button.IsHovered;
        foreach (var part in HiddenOnHover) part.IsOn = !Button.IsHovered;
    }
}
