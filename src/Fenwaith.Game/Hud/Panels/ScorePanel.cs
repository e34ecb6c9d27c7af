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

/// <summary>Lights one icon for each living vehicle of both teams.</summary>
public class TeamIcons : Component
{
    // One icon for each vehicle. Its first child is only visible while the icon is lit.
    public required IReadOnlyList<Node> OwnTeamIcons { get; init; }
    public required IReadOnlyList<Node> EnemyTeamIcons { get; init; }

    public override void OnCreated() => Show(ownCount: 0, enemyCount: 0);

    public void Show(int ownCount, int enemyCount)
    {
        Light(OwnTeamIcons, ownCount);
        Light(EnemyTeamIcons, enemyCount);
    }

    private static void Light(IReadOnlyList<Node> icons, int count)
    {
        for (var i = 0; i < icons.Count; i++) icons[i].Child(0).IsOn = i < count;
    }
}
