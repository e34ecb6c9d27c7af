namespace Fenwaith.Content;

/// <summary>Shows some parts only while the pointer is on a button, and hides others meanwhile.</summary>
public sealed class PointedLook : Component
{
    public required Button Button { get; init; }
    public required IReadOnlyList<Node> Pointed { get; init; }
    public IReadOnlyList<Node> Others { get; init; } = [];

    private bool? _wasPointed;

    public override void Created() => Show();
    public override void Frame() => Show();

    private void Show()
    {
        if (_wasPointed == Button.IsPointed) return;
        _wasPointed = Button.IsPointed;
        foreach (var part in Pointed) part.IsOn = Button.IsPointed;
        foreach (var part in Others) part.IsOn = !Button.IsPointed;
    }
}
