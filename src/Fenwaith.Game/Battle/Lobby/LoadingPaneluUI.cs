namespace Fenwaith.Game;

/// <summary>Both sides, while the battle's land is made ready.</summary>
public sealed class LoadingPaneluUI : TeamListPanel
{
    public void Setup(StartingList startingList) => Fill(startingList, startingList.IsPlayerInTeamA());
}
