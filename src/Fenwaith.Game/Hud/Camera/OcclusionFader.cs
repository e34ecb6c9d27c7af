namespace Fenwaith.Game;

/// <summary>
/// Keeps vehicles from blocking the view. Vehicles right at the battle's camera are hidden, and those between the camera and the vehicle
/// that it follows become transparent. Must be on the camera's node.
/// </summary>
public sealed class OcclusionFader : Component
{
    /// <summary>A vehicle is hidden if the camera is within this many metres of it, because it would fill the screen.</summary>
    private const float HideDistance = 0.45f;

    /// <summary>A vehicle only blocks the view if it's at least this many metres nearer to the camera than the followed vehicle.</summary>
    private const float MinDistanceAhead = 1.2f;

    /// <summary>A vehicle blocks the view if it's within this many metres of the line from the camera to the followed vehicle.</summary>
    private const float Clearance = 1;

    /// <summary>
    /// A vehicle that's already transparent stays so within this many metres of the line from the camera to the followed vehicle. This is
    /// more than <see cref="Clearance"/>, so that the vehicle doesn't flicker.
    /// </summary>
    private const float FadedClearance = 1.6f;

    /// <summary>How fast vehicles become transparent.</summary>
    private const float FadeOutSpeed = 9;

    /// <summary>How fast vehicles become opaque again. This is slower, so that they don't flicker.</summary>
    private const float FadeInSpeed = 4;

    /// <summary>Opacity of transparent vehicles. They remain visible, because they may be enemies.</summary>
    private const float FadedOpacity = 0.3f;
    private const float OpacityPrecision = 0.02f;

    private readonly List<VehicleController> _hiddenVehicles = [];
    private GameManager? _battle;

    public override void OnStarted() => _battle = GameManager.Instance;

    public override void OnFrame()
    {
        if (_battle is not { } battle) return;
        var followedVehicle = battle.playerCamera?.FollowedVehicle;
        foreach (var vehicle in battle.Vehicles.All)
        {
            if (vehicle.IsGone) continue;
            if (vehicle.isMine && battle.View.IsSniperActive)
            {
                _hiddenVehicles.Remove(vehicle); // the sniper view already hides the player's vehicle
                vehicle.Models.Opacity = 0; // the vehicle fades in when the sniper view ends
                continue;
            }
            Fade(vehicle, isFaded: vehicle != followedVehicle && BlocksView(vehicle, followedVehicle?.TargetLockPoint?.Position));
            Hide(vehicle, IsLineNear(vehicle, Node.Position, Node.Position, HideDistance));
        }
    }

    /// <param name="followedPosition">Position of the followed vehicle, or null if the camera doesn't follow one.</param>
    private bool BlocksView(VehicleController vehicle, Vector3? followedPosition)
    {
        var lineEnd = followedPosition ?? Node.Position;
        var toCamera = Node.Position - lineEnd;
        var isNearer = Vector3.Dot(vehicle.Node.Position - lineEnd, toCamera) >= MinDistanceAhead * toCamera.Length();
        var clearance = vehicle.Models.Opacity < 1 ? FadedClearance : Clearance;
        return isNearer && IsLineNear(vehicle, Node.Position, lineEnd, clearance);
    }

    private static void Fade(VehicleController vehicle, bool isFaded)
    {
        var (opacity, speed) = isFaded ? (FadedOpacity, FadeOutSpeed) : (1, FadeInSpeed);
        var fraction = Smoothing.GetFactor(speed, Clock.Delta);
        vehicle.Models.Opacity = Smoothing.Lerp(vehicle.Models.Opacity, opacity, fraction, OpacityPrecision);
    }

    private void Hide(VehicleController vehicle, bool isHidden)
    {
        if (_hiddenVehicles.Contains(vehicle) == isHidden) return;
        if (isHidden)
        {
            _hiddenVehicles.Add(vehicle);
            vehicle.Models.Hide();
        }
        else
        {
            _hiddenVehicles.Remove(vehicle);
            vehicle.Models.Show();
        }
    }

    /// <summary>Whether the line between two points comes within this many metres of the vehicle. Both points may be the same.</summary>
    private static bool IsLineNear(VehicleController vehicle, Vector3 lineStart, Vector3 lineEnd, float maxDistance)
    {
        var (min, max) = (vehicle.LocalBounds.Min - new Vector3(maxDistance), vehicle.LocalBounds.Max + new Vector3(maxDistance));
        var localStart = vehicle.Node.ToLocal(lineStart);
        var direction = vehicle.Node.ToLocal(lineEnd) - localStart;
        // Where the line enters and leaves the box on each axis, as fractions of the line's length. Infinite if the line is a single point.
        var (minCrossings, maxCrossings) = ((min - localStart) / direction, (max - localStart) / direction);
        var (entries, exits) = (Vector3.Min(minCrossings, maxCrossings), Vector3.Max(minCrossings, maxCrossings));
        var entry = Math.Max(entries.X, Math.Max(entries.Y, entries.Z));
        var exit = Math.Min(exits.X, Math.Min(exits.Y, exits.Z));
        return Math.Max(entry, 0) <= Math.Min(exit, 1);
    }
}
