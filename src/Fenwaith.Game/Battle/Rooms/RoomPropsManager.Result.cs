using Fenwaith.Net;

namespace Fenwaith.Game;

// The result: the room keeps one, and each machine ends its battle when it sees the same. And what the room knows at the end and on the way back.
public sealed partial class RoomPropsManager
{
    /// <summary>Seconds of battle after which a draw is believed.</summary>
    private const float minGameDurationInSeconds = 780;

    /// <summary>A side with fewer vehicles is beaten.</summary>
    private const int StillFighting = 2;

    /// <summary>Needs no battle: the lobby starts one with it. A final result counts only when nobody was quicker.</summary>
    public static void SetGameResultProperties(RoomGameResultEnum result)
    {
        var expected = result == RoomGameResultEnum.InGame ? null : new Dictionary<string, Value> { [GameResultKey] = (int)(GameManager.Instance?.lastGameResult ?? RoomGameResultEnum.InGame) };
        Write(new() { [GameResultKey] = (int)result }, expected);
    }

    /// <summary>Takes the room's result over, when this machine's own view of the battle agrees.</summary>
    public void SetGameResult(RoomGameResultEnum result)
    {
        if (GameManager.Instance is not { } battle) return;
        // After a lost connection the result may come before the own vehicle.
        var isTeamA = battle.GetMyTankController()?.isTeamA ?? GameConfig.Player.IsTeamA;
        var (outcome, isSeenHere) = result switch
        {
            RoomGameResultEnum.VictoryA or RoomGameResultEnum.VictoryB when isTeamA == (result == RoomGameResultEnum.VictoryA) => (GameResultEnum.Victory, battle.gameScore.enemiesAlive < StillFighting || HasObjectiveResult),
            RoomGameResultEnum.VictoryA or RoomGameResultEnum.VictoryB => (GameResultEnum.Defeat, battle.gameScore.myteamAlive < StillFighting || HasObjectiveResult),
            RoomGameResultEnum.Draw => (GameResultEnum.Draw, battle.GetGameTimeElapsed() >= minGameDurationInSeconds),
            _ => (GameResultEnum.NA, false),
        };
        if (outcome == GameResultEnum.NA) return;
        if (isSeenHere) battle.GameOverFromPropsChange(outcome);
        else battle.lastGameResult = result;
    }

    /// <summary>Corrects the own side's records by what the room has counted.</summary>
    public void GetResultGameFromRoom()
    {
        if (GameNetwork.Client.Room is not { } room) return;
        var (stats, team) = (GameStats.Instance, GameStats.Instance.GetMyTeamPlayers());
        foreach (var player in team) player.Kills = 0;
        foreach (var enemy in stats.GetEnemyTeamPlayers())
            if (room[Key(enemy.PlayerId, DestroyerKey)].Int is >= 1 and var destroyer) stats.GetPlayerStats(destroyer).Kills++;
        CheckCapturePoints();
        foreach (var player in team)
        {
            if (room[Key(player.PlayerId, DecapKey)].Int is > 0 and var points) player.DecapturedPoints = points;
            if (room[Key(player.PlayerId, DamageKey)] is { Kind: ValueKind.Int } damage) player.Damage = damage.Int;
        }
    }

    /// <summary>Each player's share of the captured base, in percent.</summary>
    public void CheckCapturePoints()
    {
        if (GameNetwork.Client.Room is not { } room) return;
        var (team, isCaptured, sum) = (GameStats.Instance.GetMyTeamPlayers(), CtfManager.Instance?.PortalCaptured == true, 0);
        foreach (var player in team)
        {
            var points = room[Key(player.PlayerId, CapKey)].Int;
            if (points < 1) continue;
            player.CapturedPoints = isCaptured ? points : 0;
            sum += points;
        }
        if (!isCaptured || sum == 0) return;
        foreach (var player in team) player.CapturedPoints = (int)MathF.Round(player.CapturedPoints * 100f / sum);
    }

    /// <returns>-1 when the room was not joined again.</returns>
    public int GetHPTankFromRoomProp(int playerId) => Remembered(playerId, IsDestroyKey, absent: 0) == 1 ? 0 : Remembered(playerId, ActualHpKey, absent: -1);
    public int GetDamageTankFromRoomProp(int playerId) => Remembered(playerId, DamageKey, absent: 0);

    private static bool HasObjectiveResult => CtfManager.Instance is { CtfGameResult: not 0 };
    private int Remembered(int playerId, string suffix, int absent) => actualHashTable?.TryGetValue(Key(playerId, suffix), out var value) == true ? value.Int : absent;
}
