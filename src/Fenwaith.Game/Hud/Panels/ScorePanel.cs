namespace Fenwaith.Game;

/// <summary>The remaining time of a battle, and how many vehicles each team has left.</summary>
public sealed class ScorePanel
{
    private int _shownElapsedSeconds;

    public required Label TimeLeft { get; init; }

    /// <summary>A label for each possible number of living vehicles in the player's team. Only the current number is shown.</summary>
    public required IReadOnlyList<Label> OwnTeamCounts { get; init; }

    /// <summary>A label for each possible number of living enemies. Only the current number is shown.</summary>
    public required IReadOnlyList<Label> EnemyTeamCounts { get; init; }
    public required TeamIconsController TeamIcons { get; init; }

    public void ShowTimeLeft(float elapsedSeconds)
    {
        if ((int)elapsedSeconds == _shownElapsedSeconds) return;
        _shownElapsedSeconds = (int)elapsedSeconds;
        var remaining = Math.Clamp(GameConfig.GameDurationInSeconds - elapsedSeconds, 0, GameConfig.GameDurationInSeconds);
        TimeLeft.Text = DateTimeFormatter.ConvertTimeToMMSS(remaining);
    }

    public void ShowTeams(int ownCount, int enemyCount)
    {
        ShowNumber(OwnTeamCounts, ownCount);
        ShowNumber(EnemyTeamCounts, enemyCount);
        TeamIcons.Show(ownCount, enemyCount);
    }

    /// <summary>Hides the teams, which aren't needed in the tutorial.</summary>
    public void HideTeams()
    {
        foreach (var label in OwnTeamCounts) label.Node.IsOn = false;
        foreach (var label in EnemyTeamCounts) label.Node.IsOn = false;
        TeamIcons.Node.IsOn = false;
    }

    private static void ShowNumber(IReadOnlyList<Label> labels, int number)
    {
        var text = StringCache.Instance.GetInt(number);
        foreach (var label in labels) label.Node.IsOn = label.Text == text;
    }
}
