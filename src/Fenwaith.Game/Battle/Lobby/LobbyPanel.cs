namespace Fenwaith.Game;

/// <summary>Shows what the lobby is waiting for: either a message or, in a room, a mark for each player and the remaining time.</summary>
public sealed class LobbyPanel : Component
{
    /// <summary>The number of players that the panel shows in a room. Null while it shows a message.</summary>
    private int? _shownPlayerCount;

    /// <summary>The remaining time that the panel shows in a room. Null if it isn't known.</summary>
    private int? _shownSeconds;

    public required Label HeadlineLabel { get; init; }

    public Phrase RoomHeadline
    {
        get;
        set
        {
            field = value;
            if (RoomInfoNode.IsOn) HeadlineLabel.Text = value;
        }
    } = UiText.WaitingForPlayers;

    /// <summary>Parent node of the elements that are shown only while the player is in a room.</summary>
    public required Node RoomInfoNode { get; init; }

    /// <summary>Advice for friends who want to fight on the same team.</summary>
    public required Node AdviceNode { get; init; }

    /// <summary>One mark for each slot in the battle. The marks are filled as players join.</summary>
    public required IReadOnlyList<RoundedPanel> SlotMarks { get; init; }
    public required Color TakenSlotColor { get; init; }
    public required Color FreeSlotColor { get; init; }
    public required Label PlayerCountLabel { get; init; }

    /// <summary>Caption that says what happens when the remaining time is up.</summary>
    public required Label TimeCaptionLabel { get; init; }

    /// <summary>Label for the remaining time. Its parent node, with an icon, is hidden while that time isn't known.</summary>
    public required Label TimeLabel { get; init; }

    public void ShowMessage(Phrase message)
    {
        HeadlineLabel.Text = message;
        RoomInfoNode.IsOn = false;
        _shownPlayerCount = null;
    }

    /// <param name="secondsLeft">Seconds until the battle begins or bots join. Null while the time isn't known.</param>
    /// <returns>Whether the panel has changed. That happens at most once a second, unless players join or leave.</returns>
    public bool ShowPlayers(int playerCount, double? secondsLeft)
    {
        int? wholeSeconds = secondsLeft is { } exactSeconds ? (int)Math.Ceiling(Math.Max(exactSeconds, 0)) : null;
        if (playerCount == _shownPlayerCount && wholeSeconds == _shownSeconds) return false;
        _shownPlayerCount = playerCount;
        _shownSeconds = wholeSeconds;
        HeadlineLabel.Text = RoomHeadline;
        RoomInfoNode.IsOn = true;
        PlayerCountLabel.Text = UiText.CountOfTotal.Format(playerCount, SlotMarks.Count);
        for (var i = 0; i < SlotMarks.Count; i++) SlotMarks[i].Color = i < playerCount ? TakenSlotColor : FreeSlotColor;
        var timeNode = TimeLabel.Node.Parent!;
        timeNode.IsOn = wholeSeconds != null;
        if (wholeSeconds != null) TimeLabel.Text = DateTimeFormatter.ConvertTimeToMMSS(wholeSeconds.Value);
        return true;
    }
}
