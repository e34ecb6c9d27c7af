namespace Fenwaith.Game;

/// <summary>The battle's camera: it follows a vehicle, turns with the mouse and comes nearer where something is in its way.</summary>
public sealed class PlayerCamera : OptimBehaviour
{
    private const float angleMin = -50, angleMax = 60; // looking up is negative
    private const float minDistance = 0.01f, ProbeRadius = 0.1f, DistancePace = 8, targetLerpPrecision = 0.01f;
    private const float FieldOfViewPace = 10, FieldOfViewPrecision = 0.1f, SinkMetresPerSecond = 1.5f, SinkHeight = 10;

    /// <summary>Metres, before the tier's factor.</summary>
    private static readonly float[] stepZoomOptimalDistance = [2, 5, 9, 14];

    private Camera? _camera;
    private VehicleController? targetVehicle;
    private int _seen;
    private float optimalDistance, targetDistance, correctTargetDistance;
    private float rotationSpeedX, rotationSpeedY, x, y, targetFieldOfView, startPosY;
    private bool isMovingDownToStartPos;
    private Vector3 targetPosition, myLastPosition;
    private int nextCameraTankIndex;

    public Node? Target { get; private set; }

    /// <summary>Larger vehicles are seen from farther away: a factor for each tier, from 1.</summary>
    public float[] TierKoeficients { get; set; } = [1, 1, 1, 1, 1, 1, 1, 1, 1, 1];

    private float TierFactor => TierKoeficients.ElementAtOrDefault(TankManager.Instance.ResolveTierById(UserSettings.Instance.SelectedTankId) - 1) is > 0 and var factor ? factor : 1;

    public override void Created()
    {
        SetupOptimizations();
        _camera = Node.Get<Camera>();
        // Trees and the own vehicle don't push the camera; what lies behind them does.
        _seen = GameLayerUtils.GetTankRaycastLayerMask() & ~(1 << GameLayerUtils.GetTransparentFxLayer() | 1 << GameLayerUtils.GetTreeColliderLayer());
        ApplyUserSettings();
    }

    public override void Started()
    {
        optimalDistance = targetDistance = correctTargetDistance = UserSettings.Instance.CameraDistance * TierFactor;
        if (Target == null) SetRotationByTank(Node);
    }

    /// <summary>Called again when the player changes the options.</summary>
    public void ApplyUserSettings()
    {
        FWDebug.Log("ApplyUserSettings");
        rotationSpeedY = UserSettings.Instance.CameraRotationSpeed;
        rotationSpeedX = rotationSpeedY / 2 * (UserSettings.Instance.CameraSwitchAxisY ? -1 : 1);
    }

    public void SetTarget(Node? cameraTarget)
    {
        if (cameraTarget.OrNone() == null) return;
        targetVehicle = cameraTarget!.Parent?.Get<VehicleController>();
        if (targetVehicle is { isMine: true, IsDestroyed: true }) targetPosition = myLastPosition;
        isMovingDownToStartPos = false;
        Target = cameraTarget;
    }

    public void SetRotationByTank(Node vehicle) => (x, y) = (vehicle.Angles.X, vehicle.Angles.Y);

    /// <summary>Waits above the place where the vehicle will appear.</summary>
    public void SetPositionByStartPos(Node? startPos)
    {
        if (startPos.OrNone() == null) return;
        SetTarget(startPos);
        SetRotationByTank(startPos!);
        Place();
        Target = null;
        Node.Position += new Vector3(0, SinkHeight, 0);
        (startPosY, isMovingDownToStartPos) = (startPos!.Position.Y, true);
    }

    public override void LateFrame()
    {
        if (isMovingDownToStartPos)
        {
            isMovingDownToStartPos = startPosY <= Node.Position.Y;
            if (isMovingDownToStartPos) Node.Position -= new Vector3(0, SinkMetresPerSecond * Clock.Delta, 0);
        }
        if (targetDistance != correctTargetDistance) targetDistance = MathUtils.Lerp(targetDistance, correctTargetDistance, Clock.Delta * DistancePace, targetLerpPrecision);
        Place();
        KeepOutOfWalls();
        EaseFieldOfView();
    }

    private void Place()
    {
        if (Target.OrNone() is not { } target) return;
        if (Controls.IsPointerCaptured) // a free pointer is on its way to a button
        {
            y = (y + Controls.Axis("Mouse X") * rotationSpeedY + 360) % 360;
            x = MathUtils.ClampAngle((x - Controls.Axis("Mouse Y") * rotationSpeedX + 360) % 360, angleMin, angleMax);
        }
        // Where a vehicle died the camera stays, even when the wreck is thrown away.
        if (targetVehicle is not { IsDestroyed: true }) targetPosition = target.Position;
        else if (targetVehicle.isMine) myLastPosition = targetPosition;
        var rotation = Turns.FromAngles(new(x, y, 0));
        Node.Place(targetPosition - Vector3.Transform(Vector3.UnitZ, rotation) * targetDistance, rotation);
    }

    private void KeepOutOfWalls()
    {
        if (Target.OrNone() is not { } target || Node.Position == target.Position) return;
        if (!Rays.Sphere(target.Position, ProbeRadius, Vector3.Normalize(Node.Position - target.Position), optimalDistance, _seen, out var hit))
        {
            correctTargetDistance = optimalDistance;
            return;
        }
        if (GameManager.Instance?.ResolveTankTransformByChild(hit.Collider.Node) is { } vehicle && vehicle == targetVehicle?.Node) return;
        targetDistance = correctTargetDistance = Math.Clamp(Vector3.Distance(target.Position, hit.Point), minDistance, optimalDistance);
    }

    private void EaseFieldOfView()
    {
        if (targetFieldOfView <= 0 || _camera == null) return;
        if (MathUtils.isDistanceOverLimit(_camera.FieldOfView, targetFieldOfView, FieldOfViewPrecision)) _camera.FieldOfView = MathUtils.Lerp(_camera.FieldOfView, targetFieldOfView, Clock.Delta * FieldOfViewPace);
        else (_camera.FieldOfView, targetFieldOfView) = (targetFieldOfView, 0);
    }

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

    private bool TryTake(float step, bool isNearer)
    {
        var distance = step * TierFactor;
        if (isNearer ? distance >= optimalDistance : distance <= optimalDistance) return false;
        Take(step);
        return true;
    }

    private void Take(float step)
    {
        optimalDistance = correctTargetDistance = step * TierFactor;
        UserSettings.Instance.CameraDistance = step;
    }

    /// <summary>For spectators: the next of the own side, at the same angle.</summary>
    public void MoveCameraToNextLiveTank()
    {
        if (GameManager.Instance?.GetMyTankAndAllLiveFriends() is not { Count: > 0 } friends) return;
        SetTarget(friends[++nextCameraTankIndex % friends.Count].CameraTarget);
    }
}
