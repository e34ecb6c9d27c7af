namespace Fenwaith.Game;

// Lets the player select one of four distances between the camera and the vehicle.
public sealed partial class PlayerCamera
{
    /// <summary>The camera distances that the player can select, in metres. A factor for the vehicle's tier is applied to them.</summary>
    private static readonly float[] stepZoomOptimalDistance = [2, 5, 9, 14];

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

    public void ZoomIn()
    {
        for (var index = stepZoomOptimalDistance.Length - 1; index >= 0; index--)
        {
            if (stepZoomOptimalDistance[index] * TierFactor >= _orbit.SelectedDistance) continue;
            SelectDistance(stepZoomOptimalDistance[index]);
            return;
        }
    }

    public void ZoomOut()
    {
        foreach (var distance in stepZoomOptimalDistance)
        {
            if (distance * TierFactor <= _orbit.SelectedDistance) continue;
            SelectDistance(distance);
            return;
        }
    }

    /// <summary>Selects the next shorter distance. After the shortest one, returns to the longest.</summary>
    public void NextCameraPosition()
    {
        if (_orbit.SelectedDistance <= stepZoomOptimalDistance[0] * TierFactor) SelectDistance(stepZoomOptimalDistance[^1]);
        else ZoomIn();
    }

    /// <summary>Changes the camera's distance without saving it in the player's settings.</summary>
    public void ChangeOptimalDistance(float newDistance) => _orbit.SelectDistance(newDistance);

    /// <summary>Moves the camera to the distance in the player's settings at once.</summary>
    public void SetTargetDistance() => _orbit.SetDistance(UserSettings.Instance.CameraDistance * TierFactor);

    /// <param name="baseDistance">The distance in metres, without the factor for the vehicle's tier.</param>
    private void SelectDistance(float baseDistance)
    {
        ChangeOptimalDistance(baseDistance * TierFactor);
        UserSettings.Instance.CameraDistance = baseDistance;
    }
}
