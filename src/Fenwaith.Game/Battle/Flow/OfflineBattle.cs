namespace Fenwaith.Game;

/// <summary>A battle without a server, such as the training, with the vehicles that are placed in its scene.</summary>
internal static class OfflineBattle
{
    public static void Start(GameManager battle)
    {
        Log.Info("Starting Offline Game");
        GameScenes.IsInBattle = true;
        List<Node> nodes = [];
        Scenes.FindTagged("Tank", nodes);
        if (nodes.Count == 0) Log.Warn("Cannot find any tank in the scene.");
        foreach (var node in nodes)
        {
            if (node.Get<VehicleController>() is not { } vehicle)
            {
                Log.Warn($"Tank {node.Name} is missing TankController");
                continue;
            }
            var loadout = VehicleLoadout.FromProfile(UserSettings.Instance, vehicle.TankId, hasChosenWeapons: vehicle.IsMine);
            loadout.Equip(vehicle, isBot: vehicle.IsLocalBot);
            battle.OnVehicleJoined(vehicle);
        }
        if (battle.Vehicles.FindOwn() is { } ownVehicle) battle.PlayerControls.Setup(ownVehicle);
        else Log.Warn("Cannot find MY tank in the scene.");
        battle.StartBattle();
    }
}
