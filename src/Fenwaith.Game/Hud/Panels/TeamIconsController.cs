namespace Fenwaith.Game;

/// <summary>Lights one icon for each living vehicle of both teams.</summary>
public sealed class TeamIconsController : Component
{
    /// <summary>Icons for the player's team. The first child of each icon is only visible while the icon is lit.</summary>
    public required IReadOnlyList<Node> MyTeamIcons { get; init; }

    /// <summary>Icons for the enemy team. The first child of each icon is only visible while the icon is lit.</summary>
    public required IReadOnlyList<Node> EnemyTeamIcons { get; init; }

    public override void OnCreated() => SetIcons(0, 0);

    public void SetIcons(int teamCount, int enemyCount)
    {
        Light(MyTeamIcons, teamCount);
        Light(EnemyTeamIcons, enemyCount);
    }

    private static void Light(IReadOnlyList<Node> icons, int count)
    {
        for (var i = 0; i < icons.Count; i++) icons[i].Child(0).IsOn = i < count;
    }
}
