namespace Fenwaith.Game;

/// <summary>The player as a participant in the battle that the lobby is looking for.</summary>
internal sealed class LobbyPlayer
{
    /// <summary>The vehicle with which the player enters the battle.</summary>
    public Tank Tank { get; set; } = Tanks.Mosquito;

    private static bool IsPremium => UserSettings.Instance.IsPlatinum || UserSettings.Instance.PlatinumBattles > 0;

    /// <summary>Sets the record by which the other clients in the room know this player.</summary>
    public void SetRecord()
    {
        var nick = UserManager.Instance.StorePlayerName(); // the login may have changed the player's name
        GameNetwork.SetupLobby(nick, Tank.Id, ChooseCannon(), TeamPlay.TeamPlayId, IsPremium);
    }

    /// <summary>
    /// Players without a cannon are asked whether they want to fight without one. Platoon members aren't asked, and get the default cannon.
    /// </summary>
    private int ChooseCannon()
    {
        var cannonId = UserSettings.Instance.OwnedVehicles.GetCannonId(Tank.Id);
        return cannonId < 1 && TeamPlay.TeamPlayId != 0 ? Tank.DefaultCannonId : cannonId;
    }
}
