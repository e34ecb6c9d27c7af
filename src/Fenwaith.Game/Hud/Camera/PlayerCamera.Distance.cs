namespace Fenwaith.Game;

// How far away the camera is: the player chooses one of four steps, and walls and ground leave less.
public sealed partial class PlayerCamera
{
    private const float minDistance = 0.01f, DistancePace = 8, targetLerpPrecision = 0.01f;

    /// <summary>The corners of the nearest thing that is drawn are so far from the eye.</summary>
    private const float EyeRadius = 0.5f;

    private const float PostRadius = 1.2f;

    /// <summary>Metres up to the point that the camera looks at; above that a vehicle needs more room in the picture.</summary>
    private const float UsualHeight = 3.8f;

    /// <summary>Who looks up sees from higher.</summary>
    private const float RaisedPerMetre = 0.35f;

    /// <summary>Metres, before the tier's factor.</summary>
    private static readonly float[] stepZoomOptimalDistance = [2, 5, 9, 14];

    // Vehicles, trees and volumes don't push the camera: one that drives past behind would throw the view to and fro.
    private static readonly int _walls = GameLayerUtils.GetRocketRaycastLayerMask() & ~(1 << GameLayerUtils.GetTransparentFxLayer() | 1 << GameLayerUtils.GetTreeColliderLayer() | 1 << Layers.Number("Vehicle"));

    private readonly List<Collider> _aroundEye = [];
    private float optimalDistance, targetDistance, correctTargetDistance;

    /// <summary>Larger vehicles are seen from farther away: a factor for each tier, from 1.</summary>
    public float[] TierKoeficients { get; set; } = [1, 1, 1, 1, 1, 1, 1, 1, 1, 1];

    private float TierFactor => TierKoeficients.ElementAtOrDefault(TankManager.Instance.ResolveTierById(UserSettings.Instance.SelectedTankId) - 1) is > 0 and var factor ? factor : 1;

    /// <summary>Who looks up sees over the own vehicle, not into its back.</summary>
    private Vector3 Raise => new(0, optimalDistance * RaisedPerMetre * Math.Max(-MathF.Sin(float.DegreesToRadians(x)), 0), 0);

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
        optimalDistance = correctTargetDistance = newDistance;
        _shift += before - Raise; // the camera glides there
    }

    public void SetTargetDistance() => targetDistance = correctTargetDistance = UserSettings.Instance.CameraDistance * TierFactor;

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

    /// <summary>Walls beside or above the vehicle also hold the point that the camera turns about.</summary>
    private Vector3 ReachCentre(Vector3 wanted)
    {
        if (targetVehicle is not { IsDestroyed: false, TargetLockPoint: { } inside }) return wanted;
        var way = wanted - inside.Position;
        return Rays.Sphere(inside.Position, EyeRadius, way, way.Length(), _walls, out var hit) ? inside.Position + Vector3.Normalize(way) * hit.Distance : wanted;
    }

    /// <summary>In front of a wall the camera is at once, in the same frame; away from it, it glides.</summary>
    private float FitDistance(Vector3 centre, Vector3 back)
    {
        var wanted = correctTargetDistance = optimalDistance * (targetVehicle == null ? 1 : Math.Max(Target!.LocalPosition.Y / UsualHeight, 1));
        if (Rays.Sphere(centre, EyeRadius, back, wanted, _walls, out var hit)) correctTargetDistance = hit.Distance;
        // A ball that begins inside a thing does not see it, a line through the middle does.
        if (Rays.First(centre, back, correctTargetDistance + EyeRadius, _walls, out hit)) correctTargetDistance = Math.Min(correctTargetDistance, hit.Distance - EyeRadius);
        if (correctTargetDistance < wanted && IsPost(centre + back * wanted, -back, wanted)) correctTargetDistance = wanted;
        correctTargetDistance = Math.Clamp(correctTargetDistance, minDistance, Math.Max(wanted, minDistance));
        var isBlocked = correctTargetDistance < Math.Min(wanted, targetDistance);
        targetDistance = isBlocked ? correctTargetDistance : MathUtils.Lerp(targetDistance, correctTargetDistance, MathUtils.ShareOfWay(DistancePace, Clock.Delta), targetLerpPrecision);
        return targetDistance;
    }

    /// <summary>Whether the eye is free and sees past both sides of what is in its way: a trunk or a post hides less than a camera that is pushed up to it.</summary>
    private bool IsPost(Vector3 eye, Vector3 ahead, float distance)
    {
        var aside = Vector3.Cross(Vector3.UnitY, ahead);
        aside *= PostRadius / MathF.Max(aside.Length(), 0.01f);
        if (Rays.First(eye + aside, ahead, distance, _walls, out _) || Rays.First(eye - aside, ahead, distance, _walls, out _)) return false;
        _aroundEye.Clear();
        Rays.Around(eye, EyeRadius, _walls, _aroundEye);
        return _aroundEye.Count == 0;
    }

    private static Vector3 OutOfTheGround(Vector3 eye)
    {
        if (Terrain.Active is not { } ground) return eye;
        var lowest = ground.HeightAt(eye) + EyeRadius / Math.Max(ground.NormalAt(eye).Y, 0.5f);
        return eye with { Y = Math.Max(eye.Y, lowest) };
    }
}
