namespace Fenwaith.Game;

/// <summary>The battle's screen.</summary>
public sealed partial class GameGuiManager : Component
{
    /// <summary>None in a bot host and in tests.</summary>
    public static GameGuiManager? Instance => Scenes.Find<GameGuiManager>("GameGuiManager");

    public GameHudController gameHudController { get; } = new();

    public void Setup(VehicleController vehicle) => SetupGunSights(vehicle);

    public void DeActivateChat() => StillToCome.Tell(nameof(GameGuiManager));
    public void ShowOnKillSPectate() => StillToCome.Tell(nameof(GameGuiManager));
    public void UpdateScore(int myteamAlive, int enemiesAlive) => StillToCome.Tell(nameof(GameGuiManager));
}
