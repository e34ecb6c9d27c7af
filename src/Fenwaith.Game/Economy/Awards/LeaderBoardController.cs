namespace Fenwaith.Game;

/// <summary>The player's or their clan's rank on the leaderboard, and how it has changed since the player last looked.</summary>
public sealed class LeaderBoardController
{
    public required UserSettings Profile { get; init; }
    public bool IsClanRanking { get; init; }
    public required Label MyOrder { get; init; }
    public required Label PlusText { get; init; }
    public required Node ArrowUp { get; init; }
    public required Node ArrowDown { get; init; }

    /// <summary>The last change in rank, and the rank after it. The change is only shown while that is still the current rank.</summary>
    private (int Rank, int RankGain) _lastChange;

    private int NoRank => IsClanRanking ? 0 : int.MaxValue; // the profile's value for a player or clan without a rank

    private int Rank
    {
        get => IsClanRanking ? Profile.LastClanRank : Profile.LastRank;
        set
        {
            if (IsClanRanking) Profile.LastClanRank = value;
            else Profile.LastRank = value;
        }
    }

    /// <param name="text">The server's reply, which is the new rank.</param>
    public void SetArrows(string text)
    {
        if (!int.TryParse(text, NumberStyles.None, CultureInfo.InvariantCulture, out var newRank)) return;
        _lastChange = (newRank, Rank == NoRank ? 0 : Rank - newRank);
        Rank = newRank;
        Show();
    }

    public void Show()
    {
        MyOrder.Text = Rank == NoRank ? "\u2013" : NumberFormatter.FormatGrouped(Rank);
        var rankGain = Rank == _lastChange.Rank ? _lastChange.RankGain : 0;
        ArrowUp.IsOn = rankGain > 0;
        ArrowDown.IsOn = rankGain < 0;
        PlusText.Node.IsOn = rankGain > 0;
        PlusText.Text = "+ " + NumberFormatter.FormatGrouped(rankGain);
    }
}
