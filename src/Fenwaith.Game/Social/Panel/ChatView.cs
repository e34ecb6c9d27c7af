namespace Fenwaith.Game;

/// <summary>The lines of a chat as one text, the newest on top, and among them what the game has to tell there.</summary>
public sealed class ChatView : Component
{
    private const double SecondsBetweenLooks = 0.1, SecondsOfAbsence = 1;

    /// <summary>Less than a line below the newest: a hand that drags the bar back seldom comes quite to its end.</summary>
    private const float AtNewest = 0.98f;

    public required ActualChatPanel Tab { get; init; }
    public required Label Text { get; init; }

    /// <summary>The oldest first.</summary>
    public required Func<IEnumerable<ChatMessage>> Lines { get; init; }

    /// <summary>Lines in sight.</summary>
    public int Most { get; init; } = int.MaxValue;

    private ScrollArea? _scroll;
    private float _place = 1;
    private double _next;

    private bool IsBusy => Tab is ActualChatPanel.Public or ActualChatPanel.Clan && Lines().Count() >= StaticIdentifiers.MaxMessages;

    public override void Started() => _scroll = Text.Node.GetAbove<ScrollArea>();

    public void ShowNewest() => _scroll?.Place = new(0, 1);

    public override void Frame()
    {
        if (Clock.Now < _next) return;
        var wasAway = Clock.Now > _next + SecondsOfAbsence;
        _next = Clock.Now + SecondsBetweenLooks;
        if (IsRead(wasAway)) return;
        var all = Lines().Concat(RequestController.NoticesOf(Tab));
        // Lines that came in one answer have the same time, and keep their order.
        var newest = all.Reverse().OrderByDescending(static line => line.At).Take(Most);
        Text.Text = string.Concat(newest.Select(static line => line.GetMessage())).TrimEnd();
    }

    /// <summary>
    /// The player has scrolled down where many speak. The oldest line goes there for each new one, which would push away what he reads: so all
    /// stays as it is until he is back at the newest.
    /// </summary>
    private bool IsRead(bool wasAway)
    {
        var (before, place) = (_place, _scroll?.Place.Y ?? 1);
        _place = place;
        if (place == 1 || !IsBusy) return false;
        if (place < AtNewest && !wasAway) return true;
        if (place == before || wasAway) ShowNewest(); // else he is just scrolling away from there
        return false;
    }
}
