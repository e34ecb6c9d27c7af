namespace Fenwaith.Game;

/// <summary>Both sides, while the battle waits for its start.</summary>
public sealed class PanelTeamListuUI : TeamListPanel
{
    public void InitTeamList()
    {
        if (GameConfig.startingList is { } list) Fill(list, GameConfig.Player.IsTeamA);
    }
}
