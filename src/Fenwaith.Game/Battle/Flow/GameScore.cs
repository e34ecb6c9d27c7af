namespace Fenwaith.Game;

/// <summary>How a battle ended for the player. NA if it hasn't ended, if it was cancelled, or if the player left it.</summary>
public enum GameResultEnum { NA, Victory, Defeat, Draw, NetError, Retreat, ForfeitChallenger, ForfeitInviter }

/// <summary>The result of a battle as stored in the room. It doesn't depend on the player's team.</summary>
public enum RoomGameResultEnum { VictoryA = 1, VictoryB, Draw, InGame }

/// <summary>Converts a battle's result from the player's view to that of the room, and back.</summary>
internal static class BattleResults
{
    public static GameResultEnum? ForPlayer(this RoomGameResultEnum result, bool isInTeamA) => result switch
    {
        RoomGameResultEnum.VictoryA => isInTeamA ? GameResultEnum.Victory : GameResultEnum.Defeat,
        RoomGameResultEnum.VictoryB => isInTeamA ? GameResultEnum.Defeat : GameResultEnum.Victory,
        RoomGameResultEnum.Draw => GameResultEnum.Draw,
        _ => null,
    };

    public static RoomGameResultEnum ForRoom(this GameResultEnum result, bool isInTeamA)
    {
        if (result == GameResultEnum.Draw) return RoomGameResultEnum.Draw;
        var hasOwnTeamWon = result == GameResultEnum.Victory;
        var hasTeamAWon = isInTeamA ? hasOwnTeamWon : !hasOwnTeamWon;
        return hasTeamAWon ? RoomGameResultEnum.VictoryA : RoomGameResultEnum.VictoryB;
    }
}

/// <summary>The number of vehicles left on each team.</summary>
public sealed partial class GameScore
{
    private static readonly ImmutableArray<(int OwnCount, int EnemyCount)> _discouragingScores = [(4, 6), (3, 5), (2, 3)];

    public int OwnCount { get; private set; }
    public int EnemyCount { get; private set; }

    /// <summary>Whether the announcer encourages the player's team, because it has fallen behind.</summary>
    public bool NeedsEncouragement => _discouragingScores.Contains((OwnCount, EnemyCount));

    /// <summary>The result if the battle ended now. Null while both teams have vehicles. If none has any, it is a defeat.</summary>
    public GameResultEnum? Result
    {
        get
        {
            if (OwnCount == 0) return GameResultEnum.Defeat;
            return EnemyCount == 0 ? GameResultEnum.Victory : null;
        }
    }

    /// <returns>Whether the score has changed.</returns>
    public bool Update(List<VehicleController> vehicles)
    {
        var (ownCount, enemyCount) = (0, 0);
        foreach (var vehicle in vehicles)
        {
            if (vehicle.IsDestroyed) continue;
            if (vehicle.IsEnemy) enemyCount++;
            else ownCount++;
        }
        if ((ownCount, enemyCount) == (OwnCount, EnemyCount)) return false;
        (OwnCount, EnemyCount) = (ownCount, enemyCount);
        foreach (var listener in IBattleListener.All) listener.OnScoreChanged(this);
        return true;
    }
}
