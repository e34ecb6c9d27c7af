namespace Fenwaith.Game;

/// <summary>The lines of a chat as one text, the newest on top, and among them what the game has to tell there.</summary>
public sealed class ChatView : Component
{
    private const double SecondsBetweenLooks = 0.1;

    public required ActualChatPanel Tab { get; init; }
    public required Label Text { get; init; }

    /// <summary>The oldest first.</summary>
    public required Func<IEnumerable<ChatMessage>> Lines { get; init; }

    /// <summary>Lines in sight.</summary>
    public int Most { get; init; } = int.MaxValue;

    private double _next;

    public override void Frame()
    {
        if (Clock.Now < _next) return;
        _next = Clock.Now + SecondsBetweenLooks;
        var all = Lines().Concat(RequestController.NoticesOf(Tab));
        // Lines that came in one answer have the same time, and keep their order.
        var newest = all.Reverse().OrderByDescending(static line => line.At).Take(Most);
        Text.Text = string.Concat(newest.Select(static line => line.GetMessage())).TrimEnd();
    }
}
