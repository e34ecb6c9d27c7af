namespace Fenwaith.Game;

/// <summary>A list of messages on the screen. Each message disappears after a few seconds.</summary>
public sealed class MessageBoard : Component
{
    private const float MessageSeconds = 5, VerticalPadding = 12;

    private readonly List<Message> _messages = []; // the messages on the board, the newest first

    /// <summary>A class, so that a message can be removed even if another one has the same text.</summary>
    private sealed class Message(string text)
    {
        public string Text => text;
    }

    /// <summary>One label for each message, with the newest message first.</summary>
    public required IReadOnlyList<Label> LineLabels { get; init; }

    public required Widget Background { get; init; }
    public required float LineHeight { get; init; }
    public required Speaker Sound { get; init; }

    public override void OnCreated() => Clear();

    public void Add(string text, bool hasSound)
    {
        if (_messages.Count == LineLabels.Count) _messages.RemoveAt(_messages.Count - 1);
        var message = new Message(text);
        _messages.Insert(0, message);
        RunAfter(MessageSeconds, () => Remove(message));
        if (hasSound && !Sound.IsPlaying) Sound.Play();
        ShowMessages();
    }

    public void Clear()
    {
        _messages.Clear();
        ShowMessages();
    }

    /// <summary>Takes the board's area, so that no other text is placed behind the messages.</summary>
    internal void TakeArea(ScreenAreas areas)
    {
        if (!Background.IsLive) return;
        var area = Background.Node.Area;
        var (min, max) = (area.BottomLeft, area.TopRight);
        areas.Take(new((min + max) / 2, 0), max - min);
    }

    private void Remove(Message message)
    {
        if (_messages.Remove(message)) ShowMessages();
    }

    private void ShowMessages()
    {
        for (var i = 0; i < LineLabels.Count; i++) LineLabels[i].Text = i < _messages.Count ? _messages[i].Text : "";
        var background = Background.Node;
        background.IsOn = _messages.Count > 0;
        background.Area.Size = background.Area.Size with { Y = _messages.Count * LineHeight + VerticalPadding };
    }
}
