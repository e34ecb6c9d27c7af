namespace Fenwaith.Game;

/// <summary>How a battle ended for the player.</summary>
public enum GameResultEnum { NA, Victory, Defeat, Draw, NetError, Retreat, ForfeitChallenger, ForfeitInviter }

/// <summary>The result of a battle as stored in the room. It doesn't depend on the player's team.</summary>
public enum RoomGameResultEnum { VictoryA = 1, VictoryB, Draw, InGame }

/// <summary>Converts the result of a battle between the two views.</summary>
internal static class BattleResults
{
    /// <summary>What the room's result means for a player. Null if the battle isn't decided.</summary>
    public static GameResultEnum? ForPlayer(this RoomGameResultEnum result, bool isInTeamA) => result switch
    {
        RoomGameResultEnum.VictoryA => isInTeamA ? GameResultEnum.Victory : GameResultEnum.Defeat,
        RoomGameResultEnum.VictoryB => isInTeamA ? GameResultEnum.Defeat : GameResultEnum.Victory,
        RoomGameResultEnum.Draw => GameResultEnum.Draw,
        _ => null,
    };

    /// <summary>What a player's victory, defeat or draw means for the room.</summary>
    public static RoomGameResultEnum ForRoom(this GameResultEnum result, bool isInTeamA)
    {
        if (result == GameResultEnum.Draw) return RoomGameResultEnum.Draw;
        return isInTeamA == (result == GameResultEnum.Victory) ? RoomGameResultEnum.VictoryA : RoomGameResultEnum.VictoryB;
    }
}

/// <summary>The number of vehicles left on each team.</summary>
public sealed class GameScore
{
    public const int Undecided = 0, Victory = 1, Defeat = 2;

    public int myteamAlive { get; private set; }
    public int enemiesAlive { get; private set; }

    /// <param name="playSoundMessage">Whether the announcer may encourage the player's team when it falls behind.</param>
    public void UpdateScore(IReadOnlyList<VehicleController> vehicles, bool playSoundMessage = false)
    {
        var (ownCount, enemyCount) = (0, 0);
        foreach (var vehicle in vehicles)
        {
            if (vehicle.IsDestroyed) continue;
            if (vehicle.IsEnemy) enemyCount++;
            else ownCount++;
        }
        if ((ownCount, enemyCount) == (myteamAlive, enemiesAlive)) return;
        (myteamAlive, enemiesAlive) = (ownCount, enemyCount);
        var isFallingBehind = (enemyCount, ownCount) is (6, 4) or (5, 3) or (3, 2);
        if (playSoundMessage && isFallingBehind) BattleAnnouncer.Announce(Announcement.VehicleScoreIs70Loaded);
        foreach (var listener in IBattleListener.All) listener.OnScoreChanged(this);
    }

    /// <returns><see cref="Victory"/>, <see cref="Defeat"/> or <see cref="Undecided"/>. It is a defeat if nobody is left on either team.</returns>
    public int ResolveGameResultByScore()
    {
        if (myteamAlive < 1) return Defeat;
        return enemiesAlive < 1 ? Victory : Undecided;
    }

    public string GetScore() => string.Create(CultureInfo.InvariantCulture, $"{myteamAlive} : {enemiesAlive}");
}
