namespace Fenwaith.Game;

/// <summary>Lights one icon for each living vehicle of both teams.</summary>
public sealed class TeamIconsController : Component
{
    /// <summary>Icons for the player's team. The first child of each icon is only visible while the icon is lit.</summary>
    public required IReadOnlyList<Node> MyTeamIcons { get; init; }

    /// <summary>Icons for the enemy team. The first child of each icon is only visible while the icon is lit.</summary>
    public required IReadOnlyList<Node> EnemyTeamIcons { get; init; }

    public override void Created() => SetIcons(0, 0);

    public void SetIcons(int My_team_score, int Enemy_team_score)
    {
        Light(MyTeamIcons, My_team_score);
        Light(EnemyTeamIcons, Enemy_team_score);
    }

    private static void Light(IReadOnlyList<Node> icons, int count)
    {
        for (var i = 0; i < icons.Count; i++) icons[i].Child(0).IsOn = i < count;
    }
}
