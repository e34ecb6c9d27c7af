namespace Fenwaith.Game;

public enum AutoScrollType
{
    /// <summary>The end of the list.</summary>
    UP,

    /// <summary>The start of the list.</summary>
    MIDDLE,

    /// <summary>The middle of the list.</summary>
    DOWN,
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
