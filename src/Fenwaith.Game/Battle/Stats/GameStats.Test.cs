namespace Fenwaith.Game;

// Sample data of seven players, to test the results screen without a battle.
public sealed partial class GameStats
{
    public void RegisterTestPlayers()
    {
        IsMyPlayerStatsValid = true;
        TotalEnemiesHP = 6136;
        (string Name, Tank Vehicle)[] players =
        [
            ("Alder", Tanks.Trident), ("Birch", Tanks.Raven), ("Cedar", Tanks.Gecko), ("Elm", Tanks.Hornet),
            ("Hazel", Tanks.Shadow), ("Maple", Tanks.Seth), ("Rowan", Tanks.Bertha),
        ];
        for (var id = 1; id <= players.Length; id++)
        {
            var (name, vehicle) = players[id - 1];
            playerStatsDict[id] = new(
                id, name, vehicle.GetTankID(), isEnemy: id == players.Length, isMine: id == 1, isPlatinum: id == 2);
        }
        (int Player, int Damage)[] hits = [(1, 2000), (1, 400), (1, 19), (2, 850), (3, 216), (4, 141), (5, 2510)];
        foreach (var (player, damage) in hits) PlayerHitEnemy(player, damage);
        foreach (var player in new[] { 1, 1, 1, 5, 5 }) PlayerKilledEnemy(player);
    }
}
