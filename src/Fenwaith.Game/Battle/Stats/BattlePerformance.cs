namespace Fenwaith.Game;

/// <summary>Rates how well a player fought, by damage, kills and the result of the battle.</summary>
internal static class BattlePerformance
{
    private const float DamageWeight = 0.55f, KillWeight = 0.15f, VictoryScore = 0.3f, DrawScore = 0.09f;
    private const float FightingBonus = 0.01f, NoDamageFactor = 0.1f;

    /// <summary>Returns a score from 0 to 1. Always 0 for enemies, and for a battle that doesn't count.</summary>
    public static float Calculate(PlayerStats player, GameStats battle)
    {
        if (player.IsEnemy || (player.IsMine && !battle.CountsForAccount)) return 0;
        var score = GetDamageScore(player, battle) + GetResultScore(battle.GameResult) + GetKillScore(player, battle);
        var hasFought = player.Damage > 0;
        var finalScore = hasFought ? score + FightingBonus : score * NoDamageFactor;
        return Math.Clamp(finalScore, 0, 1);
    }

    private static float GetDamageScore(PlayerStats player, GameStats battle) =>
        battle.EnemyHitPoints >= 1 ? player.Damage * DamageWeight / battle.EnemyHitPoints : 0;

    private static float GetResultScore(GameResultEnum result) => result switch
    {
        GameResultEnum.Victory => VictoryScore,
        GameResultEnum.Draw => DrawScore,
        _ => 0,
    };

    private static float GetKillScore(PlayerStats player, GameStats battle) =>
        battle.TotalMyTeamKills >= 1 ? player.Kills * KillWeight / battle.TotalMyTeamKills : 0;
}
