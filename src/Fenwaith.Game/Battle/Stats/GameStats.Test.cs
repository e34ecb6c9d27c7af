namespace Fenwaith.Game;

// Seven players for a results page that no battle leads to.
public sealed partial class GameStats
{
    public void RegisterTestPlayers()
    {
        (IsMyPlayerStatsValid, TotalEnemiesHP) = (true, 6136);
        (string Name, int TankId)[] players = [("Alder", 10298), ("Birch", 10205), ("Cedar", 10405), ("Elm", 10106), ("Hazel", 10196), ("Maple", 10306), ("Rowan", 10202)];
        for (var id = 1; id <= players.Length; id++)
            playerStatsDict[id] = new(id, players[id - 1].Name, players[id - 1].TankId, isEnemy: id == players.Length, isMine: id == 1, isPlatinum: id == 2);
        foreach (var (player, damage) in new[] { (1, 2000), (1, 400), (1, 19), (2, 850), (3, 216), (4, 141), (5, 2510) }) PlayerHitEnemy(player, damage);
        foreach (var player in new[] { 1, 1, 1, 5, 5 }) PlayerKilledEnemy(player);
    }
}
