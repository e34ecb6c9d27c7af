namespace Fenwaith.Game;

/// <summary>Tells what the lobby waits for: in words or, in a room, by a place for each player and the time that is left.</summary>
public sealed class LobbyPanel : Component
{
    private const int Unknown = -2;

    private int _players = Unknown, _seconds = Unknown;

    public required Label Headline { get; init; }

    /// <summary>The headline in a room, from the next look at its players on.</summary>
    public Phrase InRoom { private get; set => (field, _players) = (value, Unknown); } = Words.WaitingForPlayers;

    /// <summary>What is seen only in a room.</summary>
    public required Node Room { get; init; }

    /// <summary>What friends should know who want to fight side by side.</summary>
    public Node? Advice { get; init; }

    /// <summary>One for each player; it fills while others come.</summary>
    public required IReadOnlyList<Plate> Places { get; init; }
    public required Color TakenColor { get; init; }
    public required Color FreeColor { get; init; }
    public required Label PlayerCount { get; init; }

    /// <summary>What comes when the time beside it is over.</summary>
    public required Label Awaited { get; init; }

    /// <summary>With a sign beside it.</summary>
    public required Label Time { get; init; }

    public void Say(Phrase words)
    {
        Headline.Text = words;
        Room.IsOn = false;
        _players = _seconds = Unknown;
    }

    /// <param name="secondsLeft">Not a number while nobody knows.</param>
    /// <returns>Whether the panel has changed: once a second at most, unless somebody comes or goes.</returns>
    public bool ShowPlayers(int count, double secondsLeft)
    {
        var hasNews = count != _players;
        if (hasNews)
        {
            _players = count;
            Headline.Text = InRoom;
            Room.IsOn = true;
            PlayerCount.Text = Words.CountOf.With(count, Places.Count);
            for (var i = 0; i < Places.Count; i++) Places[i].Color = i < count ? TakenColor : FreeColor;
        }
        var seconds = double.IsNaN(secondsLeft) ? -1 : (int)Math.Ceiling(Math.Max(secondsLeft, 0));
        if (seconds == _seconds) return hasNews;
        _seconds = seconds;
        Time.Node.Parent!.IsOn = seconds >= 0;
        Time.Text = DateTimeFormatter.ConvertTimeToMMSS(seconds);
        return true;
    }
}
