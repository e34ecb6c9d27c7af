namespace Fenwaith.Game;

/// <summary>
/// Keeps vehicles from blocking the view. Those between the camera and the followed vehicle become transparent, and
/// those right at the camera disappear. Belongs on the camera's node.
/// </summary>
public sealed class OcclusionFader : Component
{
    private const float HideDistance = 0.45f; // a closer vehicle would fill the screen
    private const float MinDistanceAhead = 1.2f; // only vehicles this much nearer than the followed one block the view

    // How near to the line of sight a vehicle is in the way. More if it's already transparent, or it would flicker.
    private const float Clearance = 1, TransparentClearance = 1.6f;

    private const float FadeOutSpeed = 9, FadeInSpeed = 4; // fading in is slower, so that vehicles don't flicker
    private const float TransparentOpacity = 0.3f; // transparent vehicles remain visible, because they may be enemies
    private const float OpacityPrecision = 0.02f;

    private readonly List<VehicleController> _hiddenVehicles = [];
    private GameManager? _battle;

    public override void OnStarted() => _battle = GameManager.Instance;

    public override void OnFrame()
    {
        if (_battle is not { } battle) return;
        var followedVehicle = battle.View.Camera?.FollowedVehicle;
        foreach (var vehicle in battle.Vehicles.All)
        {
            if (vehicle.IsGone) continue;
            if (vehicle.IsMine && battle.View.IsSniperActive)
            {
                _hiddenVehicles.Remove(vehicle); // the sniper view hides it, and shows it again
                vehicle.Models.Opacity = 0; // the vehicle fades in when the sniper view ends
                continue;
            }
            var isInTheWay = vehicle != followedVehicle && BlocksView(vehicle, followedVehicle?.TargetLockPoint);
            Fade(vehicle, isTransparent: isInTheWay);
            SetHidden(vehicle, isHidden: new VehicleBox(vehicle, HideDistance).Contains(Node.Position));
        }
    }

    /// <param name="followedPoint">On the followed vehicle. Without it, only vehicles at the camera are in the way.</param>
    private bool BlocksView(VehicleController vehicle, Node? followedPoint)
    {
        var isTransparent = vehicle.Models.Opacity < 1;
        var box = new VehicleBox(vehicle, margin: isTransparent ? TransparentClearance : Clearance);
        if (followedPoint == null) return box.Contains(Node.Position);
        var toCamera = Node.Position - followedPoint.Position;
        var toVehicle = vehicle.Node.Position - followedPoint.Position;
        var isNearerToCamera = Vector3.Dot(toVehicle, toCamera) >= MinDistanceAhead * toCamera.Length();
        return isNearerToCamera && box.Intersects(Node.Position, followedPoint.Position);
    }

    private static void Fade(VehicleController vehicle, bool isTransparent)
    {
        var (opacity, speed) = isTransparent ? (TransparentOpacity, FadeOutSpeed) : (1, FadeInSpeed);
        var fraction = Smoothing.GetFactor(speed, Clock.Delta);
        vehicle.Models.Opacity = Smoothing.Lerp(vehicle.Models.Opacity, opacity, fraction, OpacityPrecision);
    }

    private void SetHidden(VehicleController vehicle, bool isHidden)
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
}
