namespace Fenwaith.Game;

// The camera's distance from the vehicle. The player selects one of four distances, and large vehicles are shown from farther away.
public sealed partial class PlayerCamera
{
    /// <summary>The selectable distance, in metres, at which a whole vehicle fits on the screen.</summary>
    private const float UsualDistance = 9;

    /// <summary>How much of the space between the crosshair and the bottom of the screen a vehicle may fill, as a fraction.</summary>
    private const float MaxShareBelowAim = 0.93f;

    private const float DistancePace = 8, targetLerpPrecision = 0.01f;

    /// <summary>When the player looks up, the camera rises by up to this many metres for each metre of its distance.</summary>
    private const float RaisedPerMetre = 0.35f;

    /// <summary>The camera distances that the player can select, in metres. A factor for the vehicle's tier is applied to them.</summary>
    private static readonly float[] stepZoomOptimalDistance = [2, 5, 9, 14];

    private float optimalDistance, targetDistance;

    /// <summary>Factor by which the camera is farther away if the followed vehicle is large.</summary>
    private float _sizeFactor = 1;

    /// <summary>Centre of the followed vehicle's body, in the vehicle's local space.</summary>
    private Vector3 _middle;

    /// <summary>Half the size of the followed vehicle's body.</summary>
    private Vector3 _halfSize;

    /// <summary>Factors for the camera's distance, one for each tier, because vehicles of higher tiers are larger.</summary>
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

    /// <summary>The distance, in metres, from which the followed vehicle is shown.</summary>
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

    /// <summary>Selects the next shorter distance. After the shortest one, returns to the longest.</summary>
    public void NextCameraPosition()
    {
        if (optimalDistance <= stepZoomOptimalDistance[0] * TierFactor) ApplyStep(stepZoomOptimalDistance[^1]);
        else ZoomIn();
    }

    /// <summary>Changes the camera's distance without saving it in the player's settings.</summary>
    public void ChangeOptimalDistance(float newDistance)
    {
        var before = RaisedOffset;
        optimalDistance = newDistance;
        _shift += before - RaisedOffset; // makes the camera move smoothly to its new height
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
    /// Measures the followed vehicle. Then sets the camera's distance so that the vehicle's lower rear edge is just visible while the
    /// camera is level.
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
