namespace Fenwaith.Game;

/// <summary>Shows the messages of a chat, newest first, together with system messages.</summary>
public sealed class ChatView : Component
{
    private const double UpdateIntervalSeconds = 0.1, InactiveSeconds = 1;

    /// <summary>The newest message counts as visible from here on, because players rarely drag the scroll bar all the way to 1.</summary>
    private const float NewestScrollPosition = 0.98f;

    public required ChatTab Tab { get; init; }
    public required Label Text { get; init; }
    public required Func<IEnumerable<ChatMessage>> GetMessages { get; init; }

    public int MaxMessages { get; init; } = int.MaxValue;

    private ScrollArea? _scrollArea;
    private float _scrollPosition = 1;
    private double _nextUpdateTime;

    private bool IsFull => Tab is ChatTab.Public or ChatTab.Clan && GetMessages().Count() >= StaticIdentifiers.MaxMessages;

    public override void OnStarted() => _scrollArea = Text.Node.GetAbove<ScrollArea>();

    public void ScrollToNewest() => _scrollArea?.ScrollPosition = new(0, 1);

    public override void OnFrame()
    {
        if (Clock.Now < _nextUpdateTime) return;
        var wasHidden = Clock.Now > _nextUpdateTime + InactiveSeconds;
        _nextUpdateTime = Clock.Now + UpdateIntervalSeconds;
        var (previousPosition, position) = (_scrollPosition, _scrollArea?.ScrollPosition.Y ?? 1);
        _scrollPosition = position;
        if (position != 1 && IsFull)
        {
            // Each new message in a full chat removes the oldest one and shifts the text, so it isn't updated while the player reads it.
            var isReadingOldMessages = position < NewestScrollPosition && !wasHidden;
            if (isReadingOldMessages) return;
            var isScrolling = position != previousPosition && !wasHidden;
            if (!isScrolling) ScrollToNewest();
        }
        ShowMessages();
    }

    private void ShowMessages()
    {
        var messages = GetMessages().Concat(Social.Instance.Notices.In(Tab).Messages);
        // Messages that arrive in the same reply from the server have the same time, and stay in their order.
        var newestMessages = messages.Reverse().OrderByDescending(static message => message.ReceivedTime).Take(MaxMessages);
        Text.Text = string.Concat(newestMessages.Select(ChatMessageFormat.Format)).TrimEnd();
    }
}
