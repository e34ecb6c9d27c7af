namespace Fenwaith.Game;

/// <summary>The player in the lobby: who they are, with whom they enter the battle, and in which vehicle.</summary>
internal sealed class LobbyPlayer(NetworkSession network, UserSettings profile, OwnNickname nickname)
{
    public Tank Tank { get; set; } = Tanks.Mosquito;
    public string Nick => profile.PlayerName;

    /// <summary>Id of the vehicle selected in the menu. For the first battle, the command line can select another one.</summary>
    public int SelectedVehicleId => profile.SelectedTankId;
    public BattleParty Party => TeamPlay.Party;

    /// <summary>Number of the player's platoon or, in a clan war, of their clan's team. 0 if there is none.</summary>
    public int TeamId => TeamPlay.TeamPlayId;
    public ClanWarBattle? War => TeamPlay.War;
    public string TeammateNick => Social.Instance.Platoon.TeammateNick;

    /// <summary>Whether the server would admit the player. A shared server requires a sign-in with the current name.</summary>
    public bool IsSignedIn => GameServer.AreBattlesLocal
        || (BackEndManager.IsReady && !BackEndManager.Session.UnsentData.HasPendingOrder(Endpoints.ChangeNick));

    /// <summary>Called in each lobby, because players who go from battle to battle rarely visit the hangar.</summary>
    public void CompleteDueUpgrades()
    {
        profile.OwnedVehicles.CompleteUpgrades();
        profile.OwnedWeapons.CompleteUpgrades();
        AchievementController.UpdateProgress();
    }

    /// <summary>Adds the vehicle and other data to the player's name in the room. In the menu, the name is only a nickname.</summary>
    public void SetRecordAsName()
    {
        var nick = profile.CreateClanNick(nickname.UpdateFromAccount()); // the login may have changed the player's name
        var isPremium = profile.Premium.AppliesToNextBattle;
        network.PrepareForNextBattle(NewParticipant.CreatePlayer(nick, Tank.Id, ChooseCannon(), TeamId, isPremium));
    }

    /// <summary>Players without a cannon are asked whether they want to fight, but platoon members get the default one.</summary>
    private int ChooseCannon()
    {
        var cannonId = profile.OwnedVehicles.GetCannonId(Tank.Id);
        var hasCannon = cannonId > 0;
        return hasCannon || Party == BattleParty.Alone ? cannonId : Tank.DefaultCannonId;
    }
}
