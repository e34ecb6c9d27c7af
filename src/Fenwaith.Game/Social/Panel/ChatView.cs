namespace Fenwaith.Game;

/// <summary>Shows a chat as a single text, newest message first, with system messages in between.</summary>
public sealed class ChatView : Component
{
    private const double UpdateIntervalSeconds = 0.1, InactiveSeconds = 1;

    /// <summary>
    /// Scroll position above which the player counts as being at the newest message. It is less than a line from the end, because players
    /// rarely drag the bar all the way.
    /// </summary>
    private const float NewestScrollPosition = 0.98f;

    public required ActualChatPanel Tab { get; init; }
    public required Label Text { get; init; }

    /// <summary>The chat's messages, oldest first.</summary>
    public required Func<IEnumerable<ChatMessage>> Lines { get; init; }

    /// <summary>The most messages shown.</summary>
    public int MaxMessages { get; init; } = int.MaxValue;

    private ScrollArea? _scroll;
    private float _scrollPosition = 1;
    private double _nextUpdate;

    private bool IsBusy => Tab is ActualChatPanel.Public or ActualChatPanel.Clan && Lines().Count() >= StaticIdentifiers.MaxMessages;

    public override void Started() => _scroll = Text.Node.GetAbove<ScrollArea>();

    public void ShowNewest() => _scroll?.ScrollPosition = new(0, 1);

    public override void Frame()
    {
        if (Clock.Now < _nextUpdate) return;
        var wasAway = Clock.Now > _nextUpdate + InactiveSeconds;
        _nextUpdate = Clock.Now + UpdateIntervalSeconds;
        if (IsReadingOlder(wasAway)) return;
        var all = Lines().Concat(RequestController.NoticesOf(Tab));
        // Messages from one reply of the server have the same time, and keep their order.
        var newest = all.Reverse().OrderByDescending(static line => line.ReceivedAt).Take(MaxMessages);
        Text.Text = string.Concat(newest.Select(static line => line.GetMessage())).TrimEnd();
    }

    /// <summary>
    /// Whether the player has scrolled down to read older messages in a full chat. Each new message then removes the oldest one, which
    /// would move the text while they read. So the text isn't updated until they are back at the newest message.
    /// </summary>
    private bool IsReadingOlder(bool wasAway)
    {
        var (before, place) = (_scrollPosition, _scroll?.ScrollPosition.Y ?? 1);
        _scrollPosition = place;
        if (place == 1 || !IsBusy) return false;
        if (place < NewestScrollPosition && !wasAway) return true;
        if (place == before || wasAway) ShowNewest(); // otherwise the player is just scrolling away from it
        return false;
    }
}
