namespace Fenwaith.Game;

/// <summary>Takes vehicles out of the picture as long as the battle's camera is inside them. It belongs on the camera's node.</summary>
public sealed class ClearView : Component
{
    /// <summary>Metres around a vehicle in which it would still fill the picture.</summary>
    private const float Margin = 0.45f;

    private readonly List<VehicleController> _hidden = [];

    public override void Frame()
    {
        if (GameManager.Instance is not { } battle) return;
        foreach (var vehicle in battle.GetAllTankControllers())
        {
            if (vehicle.IsGone || (vehicle.isMine && battle.IsActiveSniper)) continue; // the sniper view hides the own one by itself
            var isHidden = _hidden.Contains(vehicle);
            if (Holds(vehicle, Node.Position) == isHidden) continue;
            if (isHidden)
            {
                _hidden.Remove(vehicle);
                vehicle.EnableLod0TankRenderers();
            }
            else
            {
                _hidden.Add(vehicle);
                vehicle.DisableLod0TankRenderers();
            }
        }
    }

    private static bool Holds(VehicleController vehicle, Vector3 eye)
    {
        if (vehicle.lod0_tank is not { } body || body.Get<Model>()?.Mesh is not { } mesh) return false;
        var (low, high) = mesh.Box;
        var place = body.ToLocal(eye);
        return Vector3.Clamp(place, low - new Vector3(Margin), high + new Vector3(Margin)) == place;
    }
}
