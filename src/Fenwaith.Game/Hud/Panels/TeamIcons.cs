namespace Fenwaith.Game;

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
