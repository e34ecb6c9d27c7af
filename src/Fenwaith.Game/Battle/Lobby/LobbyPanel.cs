namespace Fenwaith.Game;

/// <summary>Shows what the lobby is waiting for: either a message or, in a room, a mark for each player and the remaining time.</summary>
public sealed class LobbyPanel : Component
{
    private const int Unknown = -2;

    private int _players = Unknown, _seconds = Unknown;

    public required Label Headline { get; init; }

    /// <summary>The headline shown in a room. A new value appears with the next call to <see cref="ShowPlayers"/>.</summary>
    public Phrase RoomHeadline { private get; set => (field, _players) = (value, Unknown); } = Words.WaitingForPlayers;

    /// <summary>Parent of everything that is shown only in a room.</summary>
    public required Node Room { get; init; }

    /// <summary>Advice for friends who want to fight on the same team.</summary>
    public Node? Advice { get; init; }

    /// <summary>One mark for each slot in the battle. The marks are filled as players join.</summary>
    public required IReadOnlyList<RoundBox> Places { get; init; }
    public required Color TakenColor { get; init; }
    public required Color FreeColor { get; init; }
    public required Label PlayerCount { get; init; }

    /// <summary>Caption that says what happens when the remaining time is up.</summary>
    public required Label TimeCaption { get; init; }

    /// <summary>The remaining time. While it isn't known, its parent node is hidden, which also contains an icon.</summary>
    public required Label Time { get; init; }

    public void ShowMessage(Phrase words)
    {
        Headline.Text = words;
        Room.IsOn = false;
        _players = _seconds = Unknown;
    }

    /// <param name="secondsLeft">Seconds until the battle begins or bots join. NaN while the time isn't known.</param>
    /// <returns>Whether the panel has changed. That happens at most once a second, unless players join or leave.</returns>
    public bool ShowPlayers(int count, double secondsLeft)
    {
        var hasNews = count != _players;
        if (hasNews)
        {
            _players = count;
            Headline.Text = RoomHeadline;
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
