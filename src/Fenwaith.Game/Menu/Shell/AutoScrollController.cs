namespace Fenwaith.Game;

/// <summary>
/// Fixed scroll positions of a list. The names are misleading: UP is the end of the list, MIDDLE its start and DOWN its middle.
/// </summary>
public enum AutoScrollType { UP, MIDDLE, DOWN }

/// <summary>
/// Keeps a list at a fixed scroll position, even when its content changes. Currently unused, because all lists scroll freely.
/// </summary>
public sealed class AutoScrollController : Component
{
    public required ScrollArea ScrollPanel { get; init; }
    public AutoScrollType ScrollType { get; set; }

    public override void OnStarted() => KeepScrollPosition();
    public override void OnFrame() => KeepScrollPosition();

    private void KeepScrollPosition() => ScrollPanel.ScrollPosition = new(0, ScrollType switch
    {
        AutoScrollType.UP => 0,
        AutoScrollType.MIDDLE => 1,
        _ => 0.5f,
    });
}
