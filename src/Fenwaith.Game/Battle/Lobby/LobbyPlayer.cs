namespace Fenwaith.Game;

/// <summary>The player as a participant in the battle that the lobby is looking for.</summary>
internal sealed class LobbyPlayer(NetworkSession network)
{
    public Tank Tank { get; set; } = Tanks.Mosquito;

    /// <summary>Sets the record by which the other clients in the room know this player. In the menu, they only have a nickname.</summary>
    public void SetRecord()
    {
        var profile = UserSettings.Instance;
        var isPremium = profile.IsPlatinum || profile.PlatinumBattles > 0;
        var nick = profile.CreateClanNick(UserManager.Instance.StorePlayerName()); // the login may have changed the player's name
        var record = NewParticipant.CreatePlayer(nick, Tank.Id, ChooseCannon(profile), TeamPlay.TeamPlayId, isPremium);
        network.PrepareForNextBattle(record);
    }

    /// <summary>Players without a cannon are asked whether they want to fight, but platoon members get the default one.</summary>
    private int ChooseCannon(UserSettings profile)
    {
        var cannonId = profile.OwnedVehicles.GetCannonId(Tank.Id);
        var hasCannon = cannonId > 0;
        return hasCannon || TeamPlay.Party == BattleParty.Alone ? cannonId : Tank.DefaultCannonId;
    }
}
