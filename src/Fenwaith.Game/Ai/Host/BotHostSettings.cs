namespace Fenwaith.Game;

/// <summary>Whether this process is a bot host, which fills battles with bots, and how it does so. None of this is saved.</summary>
public sealed class BotHostSettings
{
    /// <summary>Value of <see cref="SelectedTankId"/> for a vehicle that matches the level of the waiting players.</summary>
    public const int MatchedVehicle = 0;
    private const int MaxAccuracyPercent = 100, AccuracyStepPercent = 5;

    private readonly Dictionary<BotLeague, int> _accuracyPercents = new()
    {
        [BotLeague.Novice] = 75, [BotLeague.League1] = 90, [BotLeague.League2] = 100, [BotLeague.League3] = 100,
    };

    static BotHostSettings() => GameHost.GameStarting += static () => Current = new();

    public static BotHostSettings Current { get; private set; } = new();

    public bool IsActive { get; set; }

    /// <summary>The vehicle that the host itself drives. The host looks for players at this vehicle's matchmaking level.</summary>
    public int SelectedTankId { get; set; }
    public bool HasSelectedVehicle => SelectedTankId != MatchedVehicle;

    /// <summary>The region in which the host looks for rooms.</summary>
    public string Region { get; set; } = GameProperties.EuropeanRegion;

    /// <summary>Whether all bots drive the selected vehicle.</summary>
    public bool IsOnlyOneTankSelected { get; set; }

    /// <summary>The vehicle that all bots drive. Null if they get vehicles that match the level of the players.</summary>
    public Tank? VehicleForAllBots => IsOnlyOneTankSelected && HasSelectedVehicle ? Tanks.Get(SelectedTankId) : null;

    /// <summary>The name that the operator has entered. Empty if the host gets a random one each time.</summary>
    public string ChosenName { get; set; } = "";

    /// <summary>The host's current name in the lobby.</summary>
    public string PlayerName { get; set; } = "";

    /// <summary>Number of battles since the program was started.</summary>
    public int GamesPlayed { get; set; }

    /// <summary>Selects the next or a previous vehicle. <see cref="MatchedVehicle"/> is the first on the list.</summary>
    public void ChangeVehicle(int step)
    {
        int[] vehicleIds = [MatchedVehicle, .. Tanks.PlayableTanks.Select(static tank => tank.Id)];
        var index = Math.Max(Array.IndexOf(vehicleIds, SelectedTankId), 0);
        SelectedTankId = vehicleIds[(index + step + vehicleIds.Length) % vehicleIds.Length];
    }

    /// <summary>Accuracy of the bots in a league, in per cent of their normal accuracy.</summary>
    public int GetAccuracyPercent(BotLeague league) => _accuracyPercents[league];

    public void ChangeAccuracy(BotLeague league, int step) =>
        _accuracyPercents[league] = Math.Clamp(_accuracyPercents[league] + step * AccuracyStepPercent, 0, MaxAccuracyPercent);
}

/// <summary>Turns any game that opens its scene into a bot host. Only for testing maps: don't add it to a map for players.</summary>
public sealed class SceneAI : Component
{
    public override void OnCreated() => BotHostSettings.Current.IsActive = true;

    public override void OnStarted() => GameStats.Instance.RefreshPlayers(GameManager.Instance?.Vehicles.All ?? []);
}
