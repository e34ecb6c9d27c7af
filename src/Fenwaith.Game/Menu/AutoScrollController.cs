namespace Fenwaith.Game;

public enum AutoScrollType
{
    UP, // the end of the list
    MIDDLE, // the start of the list
    DOWN, // the middle of the list
}

/// <summary>Keeps a list at a fixed scroll position, even when its content changes. No list needs this at the moment.</summary>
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
