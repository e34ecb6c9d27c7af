namespace Fenwaith.Game;

/// <summary>The flags and bases of a map. Every map has one, also those on which only vehicles count.</summary>
public sealed class CtfManager : Component, IKnown, IBattleListener
{
    /// <summary>The child with which a vehicle picks up a flag.</summary>
    public static string CtfColliderName => "CtfCollider";

    public static CtfManager? Instance => Known<CtfManager>.One;
    public static bool IsReady => Instance != null;

    /// <summary>How the flags decided the battle; 0 while they have not.</summary>
    public int CtfGameResult => 0;
    public bool PortalCaptured => false;

    BattleTurn IBattleListener.Turn => BattleTurn.Flags;
    void IBattleListener.VehicleDestroyed(VehicleController vehicle, VehicleController? shooter) => TankIsDestroyed(vehicle);

    public void Setup(TankNetwork network, VehicleController vehicle, bool isTeamA) { }
    public void TankIsDestroyed(VehicleController tankController) { }
    public void ApplyTankCtfEvents(int events, VehicleController vehicle) => StillToCome.Tell(nameof(CtfManager));
    public void GetBaseInfo(string message) => StillToCome.Tell(nameof(CtfManager));
}
