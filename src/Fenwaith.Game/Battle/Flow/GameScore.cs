namespace Fenwaith.Game;

/// <summary>How many vehicles of each side are left.</summary>
public sealed class GameScore
{
    private const int Won = 1, Lost = 2;

    public int myteamAlive { get; private set; }
    public int enemiesAlive { get; private set; }

    public void UpdateScore(IReadOnlyList<VehicleController> tanks)
    {
        var (own, enemies) = (0, 0);
        foreach (var tank in tanks)
        {
            if (tank.IsDestroyed) continue;
            if (tank.IsEnemy) enemies++;
            else own++;
        }
        if ((own, enemies) == (myteamAlive, enemiesAlive)) return;
        (myteamAlive, enemiesAlive) = (own, enemies);
        GameGuiManager.Instance?.UpdateScore(own, enemies);
    }

    /// <returns>1 won, 2 lost, 0 undecided. With nobody left the battle is lost.</returns>
    public int ResolveGameResultByScore() => myteamAlive < 1 ? Lost : enemiesAlive < 1 ? Won : 0;

    public string GetScore() => string.Create(CultureInfo.InvariantCulture, $"{myteamAlive} : {enemiesAlive}");
}
