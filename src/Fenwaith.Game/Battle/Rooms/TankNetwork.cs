namespace Fenwaith.Game;

/// <summary>A vehicle's link to its copies on the other machines.</summary>
public sealed class TankNetwork : Component
{
    public int NetId { get; set; }

    public void SendShieldActivated() => Send();
    public void SendEventTeleport(Vector3 teleport_position) => Send();

    private static void Send([System.Runtime.CompilerServices.CallerMemberName] string member = "")
    {
        if (!GameNetwork.IsOfflineGame) StillToCome.Tell(nameof(TankNetwork), member);
    }
}
