namespace Fenwaith.Game;

/// <summary>Animates the progress bar of the player's level after a battle. The profile already includes the earned points.</summary>
public sealed class PanelUserRankinguUI : Component
{
    private const float countingDelay = 1, countingDuration = 2, LevelUpSeconds = 3;

    private UserRanking? userRanking;
    private int newVasks, level;
    private float _countedPoints;
    private double _countingStartTime;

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

    public void Setup(int points)
    {
        newVasks = points;
        userRanking = new() { NewVasks = -points };
        _countingStartTime = Clock.Now + countingDelay;
        level = userRanking.LevelNumber;
        Show();
    }

    public override void OnFrame()
    {
        if (userRanking == null || Clock.Now < _countingStartTime) return;
        if (ShopPanelController.IsOpen)
        {
            countingSound.Stop();
            return;
        }
        if (!countingSound.IsPlaying && _countedPoints < newVasks) countingSound.Play();
        _countedPoints = Math.Min(_countedPoints + Clock.Delta * newVasks / countingDuration, newVasks);
        if (userRanking.NewVasks != (int)_countedPoints - newVasks)
        {
            userRanking.NewVasks = (int)_countedPoints - newVasks;
            Show();
            if (userRanking.LevelNumber > level) ShowLevelUp();
        }
        if (_countedPoints < newVasks) return;
        countingSound.Stop();
        if (levelUp.IsOn) return; // wait until the message about the new level is hidden
        userRanking = null;
        OnPointsCounted?.Invoke();
    }

    private void Show()
    {
        RankBadge.Show(userRanking!);
        var totalRanking = new UserRanking();
        TotalBar.FillFraction = totalRanking.LevelNumber > userRanking!.LevelNumber ? 1 : totalRanking.NormalizedLevelValue;
        levelNumber.Text = UiText.LevelNumber.Format(userRanking.LevelNumber);
        vasksNumber.Text = "+" + NumberFormatter.FormatGrouped(newVasks - (int)_countedPoints);
        vasksNumber.Node.IsOn = newVasks > (int)_countedPoints;
    }

    private void ShowLevelUp()
    {
        level = userRanking!.LevelNumber;
        NewRankBadge.Show(userRanking);
        NewLevelLabel.Text = StringCache.Instance.GetInt(level);
        levelUp.IsOn = true;
        RunAfter(LevelUpSeconds, () => levelUp.IsOn = false);
    }
}
