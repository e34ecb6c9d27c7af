namespace Fenwaith.Game;

/// <summary>Animates the progress bar of the player's level after a battle. The profile already includes the earned points.</summary>
public sealed partial class PanelUserRankinguUI : Component
{
    private const float LevelUpSeconds = 3;

    /// <summary>The player's badge. Its progress bar includes the points counted so far.</summary>
    public required InsigniaView RankBadge { get; init; }
    public required Label LevelLabel { get; init; }
    public required Label RemainingPointsLabel { get; init; }

    /// <summary>A second progress bar behind that of the badge, which already includes all points.</summary>
    public required RoundedPanel TotalBar { get; init; }

    /// <summary>Message that covers the page for a moment when the player reaches a new level.</summary>
    public required Node LevelUpBanner { get; init; }
    public required InsigniaView NewRankBadge { get; init; }
    public required Label NewLevelLabel { get; init; }

    /// <summary>Plays while the points are being counted.</summary>
    public required Speaker CountingSound { get; init; }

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
        if (ShopPanelController.Instance is { IsOpen: true }) // the shop covers the page, so the animation is paused
        {
            CountingSound.Stop();
            return;
        }
        if (!counter.IsFinished) Count(counter);
        var isDone = counter.IsFinished && !LevelUpBanner.IsOn;
        if (!isDone) return;
        _counter = null;
        OnPointsCounted?.Invoke();
    }

    private void Count(PointsCounter counter)
    {
        if (!CountingSound.IsPlaying) CountingSound.Play();
        if (counter.Advance(Clock.Delta))
        {
            Show(counter);
            if (counter.CountedRanking.LevelNumber > _shownLevel) ShowLevelUp(counter.CountedRanking);
        }
        if (counter.IsFinished) CountingSound.Stop();
    }

    private void Show(PointsCounter counter)
    {
        var (ranking, finalRanking) = (counter.CountedRanking, counter.FinalRanking);
        RankBadge.Show(ranking);
        TotalBar.FillFraction = finalRanking.LevelNumber > ranking.LevelNumber ? 1 : finalRanking.NormalizedLevelValue;
        LevelLabel.Text = UiText.LevelNumber.Format(ranking.LevelNumber);
        RemainingPointsLabel.Text = "+" + NumberFormatter.FormatGrouped(counter.Remaining);
        RemainingPointsLabel.Node.IsOn = counter.Remaining > 0;
    }

    private void ShowLevelUp(UserRanking ranking)
    {
        _shownLevel = ranking.LevelNumber;
        NewRankBadge.Show(ranking);
        NewLevelLabel.Text = StringCache.Instance.GetInt(_shownLevel);
        LevelUpBanner.IsOn = true;
        RunAfter(LevelUpSeconds, () => LevelUpBanner.IsOn = false);
    }

    /// <summary>Counts the rank points from a battle up to their total, after a short delay.</summary>
    private sealed class PointsCounter
    {
        private const float DelaySeconds = 1, DurationSeconds = 2;

        private readonly int _total;
        private readonly double _startTime = Clock.Now + DelaySeconds;
        private float _countedPoints;

        /// <param name="total">The points from the battle. The profile already includes them.</param>
        public PointsCounter(int total)
        {
            _total = total;
            CountedRanking.NewVasks = -total;
        }

        public bool HasStarted => Clock.Now >= _startTime;
        public bool IsFinished => _countedPoints >= _total;

        /// <summary>Number of points that haven't been counted yet.</summary>
        public int Remaining => _total - (int)_countedPoints;

        /// <summary>The player's level with the points counted so far.</summary>
        public UserRanking CountedRanking { get; } = new();

        /// <summary>The player's level with all points.</summary>
        public UserRanking FinalRanking { get; } = new();

        /// <returns>Whether the number of remaining points has changed.</returns>
        public bool Advance(float seconds)
        {
            _countedPoints = Math.Min(_countedPoints + seconds * _total / DurationSeconds, _total);
            if (CountedRanking.NewVasks == -Remaining) return false;
            CountedRanking.NewVasks = -Remaining;
            return true;
        }
    }
}
