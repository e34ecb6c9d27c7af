namespace Fenwaith.Game;

/// <summary>Pages know them by number: the names don't tell where the list stands.</summary>
public enum AutoScrollType { UP, MIDDLE, DOWN }

/// <summary>Holds a list at one place, whatever comes into it. For a page that wants that: those of today scroll freely.</summary>
public sealed class AutoScrollController : Component
{
    public required ScrollArea ScrollPanel { get; init; }
    public AutoScrollType ScrollType { get; set; }

    public override void Started() => Pin();
    public override void Frame() => Pin();

    private void Pin() => ScrollPanel.Place = new(0, ScrollType switch { AutoScrollType.UP => 0, AutoScrollType.MIDDLE => 1, _ => 0.5f });
}
