namespace Fenwaith.Game;

/// <summary>Shows after a battle how the earned points bring the player closer to the next level.</summary>
public class LevelProgressPanel : Component
{
    private const float LevelUpSeconds = 3;

    public required UserSettings Profile { get; init; }
    public required InsigniaView RankBadge { get; init; } // its bar shows the points counted so far
    public required Label LevelLabel { get; init; }
    public required Label RemainingPointsLabel { get; init; }
    public required RoundedPanel TotalBar { get; init; } // a second bar behind it, which already includes all points
    public required Node LevelUpBanner { get; init; } // covers the page for a moment
    public required InsigniaView NewRankBadge { get; init; }
    public required Label NewLevelLabel { get; init; }
    public required Speaker CountingSound { get; init; }

    public Action? OnPointsCounted { get; set; }

    private int _finalPoints, _shownLevel;
    private PointsCounter? _counter; // null while no points are being counted

    /// <summary>Shows the level before the battle, and then counts the points from the battle.</summary>
    /// <param name="battlePoints">The rank points from the battle. The profile already includes them.</param>
    public void BeginCounting(int battlePoints)
    {
        _finalPoints = Profile.RankPoints;
        _counter = new(battlePoints);
        _shownLevel = RankLevel.FromPoints(_finalPoints - battlePoints).Number;
        Show(_counter.Remaining);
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
        var isDone = counter.IsFinished && !LevelUpBanner.IsOn; // the banner announces a new level
        if (!isDone) return;
        _counter = null;
        OnPointsCounted?.Invoke();
    }

    private void Count(PointsCounter counter)
    {
        if (!CountingSound.IsPlaying) CountingSound.Play();
        if (counter.Advance(Clock.Delta)) Show(counter.Remaining);
        if (counter.IsFinished) CountingSound.Stop();
    }

    private void Show(int remainingPoints)
    {
        var level = RankLevel.FromPoints(_finalPoints - remainingPoints);
        var finalLevel = RankLevel.FromPoints(_finalPoints);
        RankBadge.Show(level);
        var willCompleteLevel = finalLevel.Number > level.Number;
        TotalBar.FillFraction = willCompleteLevel ? 1 : finalLevel.Progress;
        LevelLabel.Text = UiText.LevelNumber.Format(level.Number);
        RemainingPointsLabel.Text = "+" + NumberFormatter.FormatGrouped(remainingPoints);
        RemainingPointsLabel.Node.IsOn = remainingPoints > 0;
        if (level.Number > _shownLevel) ShowLevelUp(level);
    }

    private void ShowLevelUp(RankLevel level)
    {
        _shownLevel = level.Number;
        NewRankBadge.Show(level);
        NewLevelLabel.Text = StringCache.Instance.GetInt(level.Number);
        LevelUpBanner.IsOn = true;
        RunAfter(LevelUpSeconds, () => LevelUpBanner.IsOn = false);
    }

    /// <summary>Counts the points from a battle up to their total, after a short delay.</summary>
    private sealed class PointsCounter(int total)
    {
        private const float DelaySeconds = 1, DurationSeconds = 2;

        private readonly double _startTime = Clock.Now + DelaySeconds;
        private float _countedPoints;

        public bool HasStarted => Clock.Now >= _startTime;
        public bool IsFinished => _countedPoints >= total;

        public int Remaining => total - (int)_countedPoints;

        public bool Advance(float seconds)
        {
            var previousRemaining = Remaining;
            _countedPoints = Math.Min(_countedPoints + seconds * total / DurationSeconds, total);
            return Remaining != previousRemaining;
        }
    }
}
