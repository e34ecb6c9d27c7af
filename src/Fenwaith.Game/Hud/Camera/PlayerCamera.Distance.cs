namespace Fenwaith.Game;

// The camera's distance from the vehicle. The player selects one of four distances, and large vehicles are shown from farther away.
public sealed partial class PlayerCamera
{
    /// <summary>
    /// Camera distance, in metres, at which a whole vehicle fits on the screen. It's one of the distances that the player can select.
    /// </summary>
    private const float FullViewDistance = 9;

    /// <summary>How much of the space between the crosshair and the bottom of the screen a vehicle may fill, as a fraction.</summary>
    private const float MaxHeightBelowCrosshair = 0.93f;

    private const float DistanceChangeSpeed = 8, targetLerpPrecision = 0.01f;

    /// <summary>When the player looks up, the camera rises by up to this many metres for each metre of its distance.</summary>
    private const float RaiseFactor = 0.35f;

    /// <summary>The camera distances that the player can select, in metres. A factor for the vehicle's tier is applied to them.</summary>
    private static readonly float[] stepZoomOptimalDistance = [2, 5, 9, 14];

    private float optimalDistance, targetDistance;

    /// <summary>Factor by which the camera is farther away if the followed vehicle is large.</summary>
    private float _sizeFactor = 1;

    /// <summary>Centre of the followed vehicle's body, in the vehicle's local space.</summary>
    private Vector3 _bodyCentre;

    /// <summary>Half the size of the followed vehicle's body.</summary>
    private Vector3 _bodyHalfSize;

    /// <summary>Factors for the camera's distance, one for each tier, because vehicles of higher tiers are larger.</summary>
    public float[] TierDistanceFactors { get; set; } = [1, 1, 1, 1, 1, 1, 1, 1, 1, 1];

    private float TierFactor
    {
        get
        {
            var tier = TankManager.Instance.ResolveTierById(UserSettings.Instance.SelectedTankId);
            var factor = TierDistanceFactors.ElementAtOrDefault(tier - 1);
            return factor > 0 ? factor : 1;
        }
    }

    /// <summary>Raises the camera when the player looks up, so that it looks over the vehicle instead of at its back.</summary>
    private Vector3 RaiseOffset => new(0, optimalDistance * RaiseFactor * Math.Max(-MathF.Sin(float.DegreesToRadians(x)), 0), 0);

    /// <summary>The distance, in metres, from which the followed vehicle is shown.</summary>
    private float ViewDistance => _isSniper ? optimalDistance : optimalDistance * _sizeFactor;

    public void ZoomIn()
    {
        for (var index = stepZoomOptimalDistance.Length - 1; index >= 0; index--)
            if (TrySelectDistance(stepZoomOptimalDistance[index], isZoomingIn: true)) return;
    }

    public void ZoomOut()
    {
        foreach (var distance in stepZoomOptimalDistance)
            if (TrySelectDistance(distance, isZoomingIn: false)) return;
    }

    /// <summary>Selects the next shorter distance. After the shortest one, returns to the longest.</summary>
    public void NextCameraPosition()
    {
        if (optimalDistance <= stepZoomOptimalDistance[0] * TierFactor) SelectDistance(stepZoomOptimalDistance[^1]);
        else ZoomIn();
    }

    /// <summary>Changes the camera's distance without saving it in the player's settings.</summary>
    public void ChangeOptimalDistance(float newDistance)
    {
        var oldOffset = RaiseOffset;
        optimalDistance = newDistance;
        _smoothingOffset += oldOffset - RaiseOffset; // makes the camera move smoothly to its new height
    }

    public void SetTargetDistance() => targetDistance = UserSettings.Instance.CameraDistance * TierFactor;

    private bool TrySelectDistance(float baseDistance, bool isZoomingIn)
    {
        var distance = baseDistance * TierFactor;
        if (isZoomingIn ? distance >= optimalDistance : distance <= optimalDistance) return false;
        SelectDistance(baseDistance);
        return true;
    }

    private void SelectDistance(float baseDistance)
    {
        ChangeOptimalDistance(baseDistance * TierFactor);
        UserSettings.Instance.CameraDistance = baseDistance;
    }

    /// <summary>
    /// Measures the followed vehicle. Then sets the camera's distance so that the vehicle's lower rear edge is just visible while the
    /// camera is level.
    /// </summary>
    private void MeasureVehicle(VehicleController? vehicle)
    {
        _sizeFactor = 1;
        _bodyCentre = _bodyHalfSize = default;
        _pivotOffset = null;
        if (vehicle is not { CameraTarget: { } cameraTarget }) return;
        var (min, max) = vehicle.LocalBounds;
        var slope = MathF.Tan(float.DegreesToRadians(_normalFieldOfView / 2)) * MaxHeightBelowCrosshair;
        _sizeFactor = Math.Max((cameraTarget.LocalPosition.Y / slope - min.Z) / FullViewDistance, 1);
        _bodyCentre = (min + max) / 2;
        _bodyHalfSize = (max - min) / 2;
    }
}
