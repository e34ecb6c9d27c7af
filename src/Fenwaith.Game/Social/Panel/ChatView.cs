namespace Fenwaith.Game;

/// <summary>Shows the messages of a chat, newest first, together with system messages.</summary>
public sealed class ChatView : Component
{
    private const double UpdateIntervalSeconds = 0.1, InactiveSeconds = 1;

    /// <summary>
    /// Scroll position from which on the newest message counts as visible. It is slightly below the maximum of 1, because players rarely
    /// drag the scroll bar all the way.
    /// </summary>
    private const float NewestScrollPosition = 0.98f;

    public required ActualChatPanel Tab { get; init; }
    public required Label Text { get; init; }

    /// <summary>Returns the messages of the chat, oldest first.</summary>
    public required Func<IEnumerable<ChatMessage>> Lines { get; init; }

    /// <summary>Maximum number of messages to show.</summary>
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
        // Messages that arrive in the same reply from the server have the same time, and stay in their order.
        var newest = all.Reverse().OrderByDescending(static line => line.ReceivedAt).Take(MaxMessages);
        Text.Text = string.Concat(newest.Select(static line => line.GetMessage())).TrimEnd();
    }

    /// <summary>
    /// Whether the player is reading older messages in a full chat. Each new message there removes the oldest one and would move the text
    /// while they read, so the text isn't updated until they return to the newest message.
    /// </summary>
    private bool IsReadingOlder(bool wasAway)
    {
        var (before, place) = (_scrollPosition, _scroll?.ScrollPosition.Y ?? 1);
        _scrollPosition = place;
        if (place == 1 || !IsBusy) return false;
        if (place < NewestScrollPosition && !wasAway) return true;
        if (place == before || wasAway) ShowNewest(); // otherwise the player has just started to scroll
        return false;
    }
}
