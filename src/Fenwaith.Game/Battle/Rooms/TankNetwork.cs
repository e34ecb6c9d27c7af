namespace Fenwaith.Game;

/// <summary>A vehicle's link to its copies on the other machines.</summary>
public sealed class TankNetwork : Component
{
    public int NetId { get; set; }

    public void SendShieldActivated() => Send();
    public void SendMineDetection(int mine_index) => Send();
    public void SendEventTeleport(Vector3 teleport_position) => Send();

    public void SendEventShellIsFiredFromGunBarrel(Vector3 hitPoint, int barrelInd, bool with_new_action) => Send();
    public void SendEventRocketShellIsFiredFromGunBarrel(Vector3 hitPoint, int routeIndex, VehicleController? vhcCtr, int barrelInd, bool with_new_action) => Send();
    public void SendEventShellReloading(int gunBarrelIndex) => Send();
    public void SendEventFireStoped() => Send();

    private static void Send([System.Runtime.CompilerServices.CallerMemberName] string member = "")
    {
        if (!GameNetwork.IsOfflineGame) StillToCome.Tell(nameof(TankNetwork), member);
    }
}
