/*
 * Fills a GameStats with made-up results. RegisterIfEmpty keeps stats that already have players
 * and calls RegisterWithoutBattle unless the game is offline; otherwise it resets and completes
 * them before Register adds players, hits and kills. Player IDs link the tables: they are
 * positions in the player table, counted from 1.
 */
namespace Fenwaith.Game;

/// <summary>Sample data of seven players, to test the results screen without a battle.</summary>
public static class SampleStats
{
    private static readonly ImmutableArray<(string Name, Tank Tank)> _players =
    [
        ("Alder", Tanks.Trident), ("Birch", Tanks.Raven), ("Cedar", Tanks.Gecko), ("Elm", Tanks.Hornet),
        ("Hazel", Tanks.Shadow), ("Maple", Tanks.Seth), ("Rowan", Tanks.Bertha),
    ];

    private static readonly ImmutableArray<(int PlayerId, int Damage)> _hits =
        [(1, 2000), (1, 400), (1, 19), (2, 850), (3, 216), (4, 141), (5, 2510)];

    /// <summary>
    /// One entry per kill: player 1 gets three, player 5 gets two.
    /// </summary>
    private static readonly ImmutableArray<int> _killerIds = [1, 1, 1, 5, 5];

    /// <summary>Provides test data if the results page was opened without a battle. This data is never sent to the server.</summary>
    public static void RegisterIfEmpty(GameStats stats)
    {
        if (stats.Players.Count > 0) return;
        if (!GameNetwork.IsOfflineGame)
        {
            stats.RegisterWithoutBattle(UserSettings.Instance);
            return;
        }
        stats.Reset();
        stats.Complete(GameResultEnum.NetError, battleSeconds: 120, averageFps: 0);
        Register(stats);
        stats.HasToUploadToBackend = false;
    }

    public static void Register(GameStats stats)
    {
        stats.CountsForAccount = true;
        // Equals the sum of all hits, 2419 + 850 + 216 + 141 + 2510, so change both together.
        stats.EnemyHitPoints = 6136;
        for (var playerId = 1; playerId <= _players.Length; playerId++)
        {
            var (name, tank) = _players[playerId - 1];
            // The last entry is the only enemy, so a name appended to the table takes over that
            // role.
            stats.Register(new(
                playerId, name, tank.Id, isEnemy: playerId == _players.Length, isMine: playerId == 1, isPlatinum: playerId == 2));
        }
        foreach (var (shooterId, damage) in _hits) stats.AddHit(shooterId, damage);
        foreach (var shooterId in _killerIds) stats.GetPlayerStats(shooterId).Kills++;
    }
}
