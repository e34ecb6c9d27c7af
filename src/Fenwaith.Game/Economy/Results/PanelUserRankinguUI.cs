namespace Fenwaith.Game;

/// <summary>Animates the progress bar of the player's level after a battle. The profile already includes the earned points.</summary>
public sealed class PanelUserRankinguUI : Component
{
    private const float LevelUpSeconds = 3;

    /// <summary>The player's badge. Its progress bar includes the points counted so far.</summary>
    public required InsigniaView RankBadge { get; init; }
    public required Label levelNumber { get; init; }
    public required Label vasksNumber { get; init; }

    /// <summary>A second progress bar behind that of the badge, which already includes all points.</summary>
    public required RoundedPanel TotalBar { get; init; }

    /// <summary>Message that covers the page for a moment when the player reaches a new level.</summary>
    public required Node levelUp { get; init; }
    public required InsigniaView NewRankBadge { get; init; }
    public required Label NewLevelLabel { get; init; }

    /// <summary>Sound that plays while the points are being counted.</summary>
    public required Speaker countingSound { get; init; }

    public Action? OnPointsCounted { get; set; }

    private int _shownLevel;

    /// <summary>Null before the animation has been set up, and after it has ended.</summary>
    private PointsCounter? _counter;

    public void Setup(int points)
    {
        _counter = new(points);
        _shownLevel = _counter.CountedRanking.LevelNumber;
        Show(_counter);
    }

    public override void OnFrame()
    {
        if (_counter is not { HasStarted: true } counter) return;
        if (ShopPanelController.Instance is { IsOpen: true })
        {
            countingSound.Stop();
            return;
        }
        if (!counter.IsFinished) Count(counter);
        if (!counter.IsFinished || levelUp.IsOn) return; // wait until the message about the new level is hidden
        _counter = null;
        OnPointsCounted?.Invoke();
    }

    private void Count(PointsCounter counter)
    {
        if (!countingSound.IsPlaying) countingSound.Play();
        if (counter.Advance(Clock.Delta))
        {
            Show(counter);
            if (counter.CountedRanking.LevelNumber > _shownLevel) ShowLevelUp(counter.CountedRanking);
        }
        if (counter.IsFinished) countingSound.Stop();
    }

    private void Show(PointsCounter counter)
    {
        var (ranking, finalRanking) = (counter.CountedRanking, counter.FinalRanking);
        RankBadge.Show(ranking);
        TotalBar.FillFraction = finalRanking.LevelNumber > ranking.LevelNumber ? 1 : finalRanking.NormalizedLevelValue;
        levelNumber.Text = UiText.LevelNumber.Format(ranking.LevelNumber);
        vasksNumber.Text = "+" + NumberFormatter.FormatGrouped(counter.Remaining);
        vasksNumber.Node.IsOn = counter.Remaining > 0;
    }

    private void ShowLevelUp(UserRanking ranking)
    {
        _shownLevel = ranking.LevelNumber;
        NewRankBadge.Show(ranking);
        NewLevelLabel.Text = StringCache.Instance.GetInt(_shownLevel);
        levelUp.IsOn = true;
        RunAfter(LevelUpSeconds, () => levelUp.IsOn = false);
    }
}
