namespace Fenwaith.Game;

/// <summary>Knows which vehicles are near each bot, and how far the battle has got.</summary>
internal sealed class BotSurroundings
{
    private const float NearbyMetres = 20; // horizontal distance
    private const double SecondsBeforeEndgame = 200; // then bots stop hiding, so that the last ones meet
    private const int MaxEndgameVehicles = 3; // the endgame also begins with this many left

    private double _endgameStartTime;
    private GameManager? _battle;
    private int _nextBotIndex;

    /// <summary>All vehicles of the battle, including wrecks. The battle keeps the list up to date.</summary>
    public List<VehicleController> Vehicles { get; set; } = [];
    public int VehiclesLeftCount { get; private set; }
    public bool IsEndgame => Clock.Now > _endgameStartTime || VehiclesLeftCount <= MaxEndgameVehicles;

    /// <summary>Seconds since the battle began. 0 without a battle.</summary>
    public float BattleSeconds => _battle?.GetGameTimeElapsed() ?? 0;

    public void OnMapStarted(GameManager? battle)
    {
        _battle = battle;
        _endgameStartTime = Clock.Now + SecondsBeforeEndgame;
    }

    /// <summary>Counts the vehicles left in the battle, and updates the list of nearby vehicles of one bot.</summary>
    public void Update(List<AIController> bots)
    {
        if (bots.Count == 0) return;
        var bot = bots[_nextBotIndex++ % bots.Count];
        bot.NearbyVehicles.Clear();
        VehiclesLeftCount = 0;
        foreach (var vehicle in Vehicles)
        {
            if (vehicle.IsGone || vehicle.IsDestroyed) continue;
            VehiclesLeftCount++;
            if (vehicle.Node != bot.Node && bot.DistanceTo(vehicle) < NearbyMetres) bot.NearbyVehicles.Add(vehicle);
        }
    }
}
