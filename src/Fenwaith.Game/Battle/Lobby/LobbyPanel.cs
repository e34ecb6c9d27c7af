namespace Fenwaith.Game;

/// <summary>Tells what the lobby waits for: in words or, in a room, by a place for each player and the time that is left.</summary>
public sealed class LobbyPanel : Component
{
    private int _players = -1, _seconds = -1;

    public required Label Headline { get; init; }

    /// <summary>What is seen only in a room.</summary>
    public required Node Room { get; init; }

    /// <summary>One for each player; it fills while others come.</summary>
    public required IReadOnlyList<Plate> Places { get; init; }
    public required Color TakenColor { get; init; }
    public required Color FreeColor { get; init; }
    public required Label PlayerCount { get; init; }

    /// <summary>When bots come, with a sign beside it.</summary>
    public required Label Time { get; init; }

    public void Say(Phrase words)
    {
        (Headline.Text, Room.IsOn) = (words, false);
        (_players, _seconds) = (-1, -1);
    }

    /// <param name="secondsToBots">Not a number when none are awaited.</param>
    public void ShowPlayers(int count, double secondsToBots)
    {
        if (count != _players)
        {
            (Headline.Text, Room.IsOn, _players) = (Words.WaitingForPlayers, true, count);
            PlayerCount.Text = Words.CountOf.With(count, Places.Count);
            for (var i = 0; i < Places.Count; i++) Places[i].Color = i < count ? TakenColor : FreeColor;
        }
        var seconds = double.IsNaN(secondsToBots) ? -1 : (int)Math.Ceiling(Math.Max(secondsToBots, 0));
        if (seconds == _seconds) return;
        _seconds = seconds;
        Time.Node.Parent!.IsOn = seconds >= 0;
        Time.Text = DateTimeFormatter.ConvertTimeToMMSS(seconds);
    }
}
