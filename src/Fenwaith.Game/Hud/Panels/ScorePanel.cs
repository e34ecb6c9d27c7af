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

/// <summary>Lights one icon for each living vehicle of both teams.</summary>
public sealed partial class TeamIconsController : Component
{
    /// <summary>Icons for the player's team. The first child of each icon is only visible while the icon is lit.</summary>
    public required IReadOnlyList<Node> OwnTeamIcons { get; init; }

    /// <summary>Icons for the enemy team. The first child of each icon is only visible while the icon is lit.</summary>
    public required IReadOnlyList<Node> EnemyTeamIcons { get; init; }

    public override void OnCreated() => Show(0, 0);

    public void Show(int teamCount, int enemyCount)
    {
        Light(OwnTeamIcons, teamCount);
        Light(EnemyTeamIcons, enemyCount);
    }

    private static void Light(IReadOnlyList<Node> icons, int count)
    {
        for (var i = 0; i < icons.Count; i++) icons[i].Child(0).IsOn = i < count;
    }
}
