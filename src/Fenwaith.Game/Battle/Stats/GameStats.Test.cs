namespace Fenwaith.Game;

// Sample data of seven players, to test the results screen without a battle.
public sealed partial class GameStats
{
    public void RegisterTestPlayers()
    {
        IsMyPlayerStatsValid = true;
        TotalEnemiesHP = 6136;
        (string Name, Tank Tank)[] players =
        [
            ("Alder", Tanks.Trident), ("Birch", Tanks.Raven), ("Cedar", Tanks.Gecko), ("Elm", Tanks.Hornet),
            ("Hazel", Tanks.Shadow), ("Maple", Tanks.Seth), ("Rowan", Tanks.Bertha),
        ];
        for (var playerId = 1; playerId <= players.Length; playerId++)
        {
            var (name, tank) = players[playerId - 1];
            playerStatsDict[playerId] = new(
                playerId, name, tank.GetTankID(), isEnemy: playerId == players.Length, isMine: playerId == 1, isPlatinum: playerId == 2);
        }
        (int PlayerId, int Damage)[] hits = [(1, 2000), (1, 400), (1, 19), (2, 850), (3, 216), (4, 141), (5, 2510)];
        foreach (var (shooterId, damage) in hits) PlayerHitEnemy(shooterId, damage);
        foreach (var shooterId in new[] { 1, 1, 1, 5, 5 }) PlayerKilledEnemy(shooterId);
    }
}
