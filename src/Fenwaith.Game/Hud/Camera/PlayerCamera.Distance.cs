namespace Fenwaith.Game;

// The camera's distance. The player selects one of four steps, and large vehicles are shown from farther away.
public sealed partial class PlayerCamera
{
    /// <summary>The step, in metres, at which a whole vehicle fits on the screen.</summary>
    private const float UsualDistance = 9;

    /// <summary>Fraction of the screen between the crosshair and the bottom edge that a vehicle may fill.</summary>
    private const float MaxShareBelowAim = 0.93f;

    private const float DistancePace = 8, targetLerpPrecision = 0.01f;

    /// <summary>How many metres the camera is raised per metre of its distance when the player looks up.</summary>
    private const float RaisedPerMetre = 0.35f;

    /// <summary>The steps in metres, before the factor for the tier is applied.</summary>
    private static readonly float[] stepZoomOptimalDistance = [2, 5, 9, 14];

    private float optimalDistance, targetDistance;

    /// <summary>Distance factor for the size of the followed vehicle.</summary>
    private float _sizeFactor = 1;

    /// <summary>The centre of the followed vehicle's body in local space, and half the body's size.</summary>
    private Vector3 _middle, _halfSize;

    /// <summary>Factors for the distance, one for each tier from 1, because larger vehicles are shown from farther away.</summary>
    public float[] TierKoeficients { get; set; } = [1, 1, 1, 1, 1, 1, 1, 1, 1, 1];

    private float TierFactor
    {
        get
        {
            var tier = TankManager.Instance.ResolveTierById(UserSettings.Instance.SelectedTankId);
            var factor = TierKoeficients.ElementAtOrDefault(tier - 1);
            return factor > 0 ? factor : 1;
        }
    }

    /// <summary>Raises the camera when the player looks up, so that it looks over the vehicle instead of at its back.</summary>
    private Vector3 RaisedOffset => new(0, optimalDistance * RaisedPerMetre * Math.Max(-MathF.Sin(float.DegreesToRadians(x)), 0), 0);

    /// <summary>The distance in metres from which the vehicle is shown.</summary>
    private float ViewDistance => _isSniper ? optimalDistance : optimalDistance * _sizeFactor;

    public void ZoomIn()
    {
        for (var step = stepZoomOptimalDistance.Length - 1; step >= 0; step--)
            if (TrySelectStep(stepZoomOptimalDistance[step], isNearer: true)) return;
    }

    public void ZoomOut()
    {
        foreach (var step in stepZoomOptimalDistance)
            if (TrySelectStep(step, isNearer: false)) return;
    }

    /// <summary>Selects the next nearer step. After the nearest one, returns to the farthest.</summary>
    public void NextCameraPosition()
    {
        if (optimalDistance <= stepZoomOptimalDistance[0] * TierFactor) ApplyStep(stepZoomOptimalDistance[^1]);
        else ZoomIn();
    }

    /// <summary>Changes the distance without storing it as the player's choice.</summary>
    public void ChangeOptimalDistance(float newDistance)
    {
        var before = RaisedOffset;
        optimalDistance = newDistance;
        _shift += before - RaisedOffset; // the camera moves there smoothly
    }

    public void SetTargetDistance() => targetDistance = UserSettings.Instance.CameraDistance * TierFactor;

    private bool TrySelectStep(float step, bool isNearer)
    {
        var distance = step * TierFactor;
        if (isNearer ? distance >= optimalDistance : distance <= optimalDistance) return false;
        ApplyStep(step);
        return true;
    }

    private void ApplyStep(float step)
    {
        ChangeOptimalDistance(step * TierFactor);
        UserSettings.Instance.CameraDistance = step;
    }

    /// <summary>
    /// Measures the followed vehicle, and adapts the distance so that its lower rear edge is just visible when the camera is level.
    /// </summary>
    private void Measure(VehicleController? vehicle)
    {
        _sizeFactor = 1;
        _middle = _halfSize = default;
        _pivotOffset = null;
        if (vehicle is not { CameraTarget: { } top }) return;
        var (low, high) = vehicle.Extent;
        var slope = MathF.Tan(float.DegreesToRadians(_usualFieldOfView / 2)) * MaxShareBelowAim;
        _sizeFactor = Math.Max((top.LocalPosition.Y / slope - low.Z) / UsualDistance, 1);
        _middle = (low + high) / 2;
        _halfSize = (high - low) / 2;
    }
}
