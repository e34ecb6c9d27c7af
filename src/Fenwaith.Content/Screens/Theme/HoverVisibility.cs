namespace Fenwaith.Content;

/// <summary>Shows some nodes and hides others while the pointer is over a button.</summary>
internal sealed class HoverVisibility : Component
{
    public required Button Button { get; init; }
    public required IReadOnlyList<Node> ShownOnHover { get; init; }
    public IReadOnlyList<Node> HiddenOnHover { get; init; } = [];

    private bool? _wasHovered;

    public override void OnCreated() => Show();
    public override void OnFrame() => Show();

    private void Show()
    {
        if (_wasHovered == Button.IsHovered) return;
        _wasHovered = Button.IsHovered;
        foreach (var node in ShownOnHover) node.IsOn = Button.IsHovered;
        foreach (var node in HiddenOnHover) node.IsOn = !Button.IsHovered;
    }
}
