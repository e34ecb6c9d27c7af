namespace Fenwaith.Game;

// How far away the camera is: the player chooses one of four steps, and a large vehicle is seen from farther away.
public sealed partial class PlayerCamera
{
    /// <summary>The step at which a whole vehicle is in the picture.</summary>
    private const float UsualDistance = 9;

    /// <summary>Part of the half picture below the aim that a vehicle may fill.</summary>
    private const float FilledBelowAim = 0.93f;

    private const float DistancePace = 8, targetLerpPrecision = 0.01f;

    /// <summary>Who looks up sees from higher.</summary>
    private const float RaisedPerMetre = 0.35f;

    /// <summary>Metres, before the tier's factor.</summary>
    private static readonly float[] stepZoomOptimalDistance = [2, 5, 9, 14];

    private float optimalDistance, targetDistance;

    /// <summary>A factor for the size of the vehicle that is followed.</summary>
    private float _size = 1;

    /// <summary>The middle of its body, in its own space, and half its measures.</summary>
    private Vector3 _middle, _half;

    /// <summary>Larger vehicles are seen from farther away: a factor for each tier, from 1.</summary>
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

    /// <summary>Who looks up sees over the own vehicle, not into its back.</summary>
    private Vector3 Raise => new(0, optimalDistance * RaisedPerMetre * Math.Max(-MathF.Sin(float.DegreesToRadians(x)), 0), 0);

    /// <summary>Metres from which the vehicle is seen.</summary>
    private float FreeDistance => _isSniper ? optimalDistance : optimalDistance * _size;

    public void ZoomIn()
    {
        for (var step = stepZoomOptimalDistance.Length - 1; step >= 0; step--)
            if (TryTake(stepZoomOptimalDistance[step], isNearer: true)) return;
    }

    public void ZoomOut()
    {
        foreach (var step in stepZoomOptimalDistance)
            if (TryTake(step, isNearer: false)) return;
    }

    /// <summary>From far to near, and from the nearest to the farthest.</summary>
    public void NextCameraPosition()
    {
        if (optimalDistance <= stepZoomOptimalDistance[0] * TierFactor) Take(stepZoomOptimalDistance[^1]);
        else ZoomIn();
    }

    /// <summary>For scenes; the player's choice stays stored.</summary>
    public void ChangeOptimalDistance(float newDistance)
    {
        var before = Raise;
        optimalDistance = newDistance;
        _shift += before - Raise; // the camera glides there
    }

    public void SetTargetDistance() => targetDistance = UserSettings.Instance.CameraDistance * TierFactor;

    private bool TryTake(float step, bool isNearer)
    {
        var distance = step * TierFactor;
        if (isNearer ? distance >= optimalDistance : distance <= optimalDistance) return false;
        Take(step);
        return true;
    }

    private void Take(float step)
    {
        ChangeOptimalDistance(step * TierFactor);
        UserSettings.Instance.CameraDistance = step;
    }

    /// <summary>Takes the measures of the vehicle that is followed: with a level view its lower rear edge is just in the picture.</summary>
    private void Measure(VehicleController? vehicle)
    {
        _size = 1;
        _middle = _half = default;
        _over = null;
        if (vehicle is not { CameraTarget: { } top }) return;
        var (low, high) = vehicle.Extent;
        var slope = MathF.Tan(float.DegreesToRadians(_usualFieldOfView / 2)) * FilledBelowAim;
        _size = Math.Max((top.LocalPosition.Y / slope - low.Z) / UsualDistance, 1);
        _middle = (low + high) / 2;
        _half = (high - low) / 2;
    }
}
