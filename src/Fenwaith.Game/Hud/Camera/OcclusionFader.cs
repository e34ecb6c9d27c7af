namespace Fenwaith.Game;

/// <summary>
/// Keeps vehicles from blocking the view. Vehicles right at the battle's camera are hidden, and those between the camera and the vehicle
/// that it follows become transparent. Must be on the camera's node.
/// </summary>
public sealed class OcclusionFader : Component
{
    /// <summary>A vehicle is hidden if the camera is within this many metres of it, because it would fill the screen.</summary>
    private const float Margin = 0.45f;

    /// <summary>A vehicle only blocks the view if it's at least this many metres nearer to the camera than the followed vehicle.</summary>
    private const float Beside = 1.2f;

    /// <summary>A vehicle blocks the view if it's within this many metres of the line from the camera to the followed vehicle.</summary>
    private const float Clearance = 1;

    /// <summary>
    /// A vehicle that's already transparent stays so within this many metres of the line from the camera to the followed vehicle. This is
    /// more than <see cref="Clearance"/>, so that the vehicle doesn't flicker.
    /// </summary>
    private const float FadedClearance = 1.6f;

    /// <summary>How fast vehicles become transparent.</summary>
    private const float FadeOutPace = 9;

    /// <summary>How fast vehicles become opaque again. This is slower, so that they don't flicker.</summary>
    private const float FadeInPace = 4;

    /// <summary>Opacity of transparent vehicles. They remain visible, because they may be enemies.</summary>
    private const float FadedOpacity = 0.3f;
    private const float Precision = 0.02f;

    private readonly List<VehicleController> _hidden = [];

    public override void Frame()
    {
        if (GameManager.Instance is not { } battle) return;
        var eye = Node.Position;
        var followed = battle.playerCamera?.Followed;
        var middle = followed?.TargetLockPoint?.Position ?? eye;
        var way = eye - middle;
        foreach (var vehicle in battle.GetAllTankControllers())
        {
            if (vehicle.IsGone) continue;
            if (vehicle.isMine && battle.IsActiveSniper)
            {
                _hidden.Remove(vehicle); // the sniper view already hides the player's vehicle
                vehicle.Opacity = 0; // makes it fade in after the sniper view
                continue;
            }
            var isNearer = Vector3.Dot(vehicle.Node.Position - middle, way) >= Beside * way.Length();
            var clearance = vehicle.Opacity < 1 ? FadedClearance : Clearance;
            var isInTheWay = isNearer && IsLineNear(vehicle, eye, middle, clearance);
            var (opacity, pace) = isInTheWay && vehicle != followed ? (FadedOpacity, FadeOutPace) : (1, FadeInPace);
            vehicle.Opacity = MathUtils.Lerp(vehicle.Opacity, opacity, MathUtils.LerpFactor(pace, Clock.Delta), Precision);
            Hide(vehicle, IsLineNear(vehicle, eye, eye, Margin));
        }
    }

    private void Hide(VehicleController vehicle, bool isHidden)
    {
        if (_hidden.Contains(vehicle) == isHidden) return;
        if (isHidden)
        {
            _hidden.Add(vehicle);
            vehicle.DisableLod0TankRenderers();
        }
        else
        {
            _hidden.Remove(vehicle);
            vehicle.EnableLod0TankRenderers();
        }
    }

    /// <summary>Whether the line between two points comes within this many metres of the vehicle. Both points may be the same.</summary>
    private static bool IsLineNear(VehicleController vehicle, Vector3 from, Vector3 to, float metres)
    {
        var (low, high) = (vehicle.Extent.Low - new Vector3(metres), vehicle.Extent.High + new Vector3(metres));
        var start = vehicle.Node.ToLocal(from);
        var way = vehicle.Node.ToLocal(to) - start;
        // Where the line enters and leaves the box on each axis, as fractions of the line's length. Infinite if the line is a single point.
        var (one, other) = ((low - start) / way, (high - start) / way);
        var (enters, leaves) = (Vector3.Min(one, other), Vector3.Max(one, other));
        var entry = Math.Max(enters.X, Math.Max(enters.Y, enters.Z));
        var exit = Math.Min(leaves.X, Math.Min(leaves.Y, leaves.Z));
        return Math.Max(entry, 0) <= Math.Min(exit, 1);
    }
}
