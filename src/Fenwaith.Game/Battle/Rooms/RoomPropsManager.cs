using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// What the room remembers of the battle: some numbers of each vehicle, and the result. Who decides something writes it, everybody
/// follows the notice of the change, and who comes back after a lost connection gets all of it again.
/// </summary>
public sealed partial class RoomPropsManager : Component, IKnown
{
    /// <summary>With so many entries a change is a vehicle's first set.</summary>
    private const int CountCustomPropForMyTank = 18;

    // A vehicle's keys are its player's id, a separator and one of these. Most are whole numbers.
    private const char KeyPropsSeparator = '*';
    private const string MyHpKey = "mhp", ActualHpKey = "hp", MagmaHit = "mh", MineHit = "minh", BurneHit = "burnh", BurnInfo = "burn_info_k", IsPlatinumKey = "ip";
    private const string HasCapturedEnemyFlagKey = "hce", HasReturnedYouFlagKey = "hry", ShotsKey = "sh", HitsKey = "hi", DamageKey = "da", KillsKey = "ki", SpottedEnemiesKey = "se";
    private const string IsDestroyKey = "isdes", DestroyerKey = "dst", DecapKey = "deck", CapKey = "capk", MyCaptureProgressKey = "myck", EnemyCaptureProgressKey = "enck";

    // Those of the whole room
    internal const string GameResultKey = "gmres";
    private const string Yes = "True", No = "False";

    private static readonly Dictionary<(int, string), string> _keys = [];

    /// <summary>None outside battles.</summary>
    public static RoomPropsManager? Instance => Known<RoomPropsManager>.One;

    public override void Started()
    {
        if (!GameNetwork.IsOfflineGame) Begin(CorrectHitPoints());
    }

    /// <summary>Follows a change in the room, the own ones too.</summary>
    public void NetworkCustomRoomPropertiesChanged(IReadOnlyDictionary<string, Value> changed)
    {
        BreakableList.Instance?.Follow(changed);
        CtfManager.Instance?.Follow(changed);
        if (changed.Count == CountCustomPropForMyTank || GameManager.Instance is not { } battle) return;
        if (changed.TryGetValue(GameResultKey, out var result)) SetGameResult((RoomGameResultEnum)result.Int);
        foreach (var vehicle in battle.GetAllTankControllers())
        {
            if (!vehicle.IsLocal)
            {
                if (Harm(MagmaHit) is > 0 and var magma) battle.HitTankByMagma(vehicle, magma);
                if (Harm(MineHit) is > 0 and var mine) battle.HitTankByMine(vehicle, mine);
                if (Harm(BurneHit) is > 0 and var fire) battle.TankBurning(vehicle, fire);
            }
            if (changed.TryGetValue(Key(vehicle.PlayerId, BurnInfo), out var burns))
            {
                if (burns.Text == Yes) vehicle.StartBurnVehicle();
                else if (burns.Text == No) vehicle.StopBurnVehicle();
            }
            if (!vehicle.IsDestroyed && Harm(IsDestroyKey) == 1) battle.DestroyTank(vehicle.Node, vehicle, shooterTank: null);

            int Harm(string suffix) => changed.TryGetValue(Key(vehicle.PlayerId, suffix), out var value) ? value.Int : 0;
        }
    }

    /// <summary>Made once for each player and kind: every hit asks for some.</summary>
    private static string Key(int playerId, string suffix)
    {
        if (!_keys.TryGetValue((playerId, suffix), out var key)) _keys[(playerId, suffix)] = key = string.Create(CultureInfo.InvariantCulture, $"{playerId}{KeyPropsSeparator}{suffix}");
        return key;
    }
}
