namespace Fenwaith.Game;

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
