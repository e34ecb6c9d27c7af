namespace Fenwaith.Game;

/// <summary>The remaining time of a battle, and how many vehicles each team has left.</summary>
public sealed class ScorePanel
{
    private int _shownElapsedSeconds;

    public required Label TimeLeft { get; init; }

    // A label for each number of living vehicles, from 0 up. Only the current number is shown.
    public required IReadOnlyList<Label> OwnTeamCounts { get; init; }
    public required IReadOnlyList<Label> EnemyTeamCounts { get; init; }
    public required TeamIcons TeamIcons { get; init; }

    public void UpdateTimeLeft(float elapsedSeconds)
    {
        if ((int)elapsedSeconds == _shownElapsedSeconds) return;
        _shownElapsedSeconds = (int)elapsedSeconds;
        var secondsLeft = Math.Clamp(GameConfig.GameDurationInSeconds - elapsedSeconds, 0, GameConfig.GameDurationInSeconds);
        TimeLeft.Text = DateTimeFormatter.ConvertTimeToMMSS(secondsLeft);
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
        for (var i = 0; i < labels.Count; i++) labels[i].Node.IsOn = i == number;
    }
}
