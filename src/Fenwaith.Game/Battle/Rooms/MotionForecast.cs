namespace Fenwaith.Game;

/// <summary>Predicts how a remote vehicle moves on after its last update, at the same speed and turn rate.</summary>
internal readonly struct MotionForecast(VehiclePose lastPose, MotionEstimate motion)
{
    /// <summary>Returns where the vehicle is expected to be some seconds after the last update was sent.</summary>
    public (Vector3 Position, Quaternion Rotation) Predict(float seconds)
    {
        var turnAngle = PredictTurn(seconds);
        var position = PredictPosition(seconds, turnAngle);
        return (position, Headings.CreateRotation(turnAngle) * lastPose.Rotation);
    }

    /// <summary>The angle by which the vehicle is expected to turn, in radians.</summary>
    private float PredictTurn(float seconds)
    {
        const float maxSlowTurn = 0.5f; // radians
        const float maxFastTurnSeconds = 0.3f; // fast turns are usually short
        var maxAngle = MathF.Max(maxSlowTurn, MathF.Abs(motion.TurnRate) * maxFastTurnSeconds);
        return Math.Clamp(motion.TurnRate * seconds, -maxAngle, maxAngle);
    }

    private Vector3 PredictPosition(float seconds, float turnAngle)
    {
        // The velocity is an average between two updates, so its direction is half an interval old. On the way to the
        // target, the vehicle has on average turned by half the angle.
        var turnBetweenUpdates = motion.TurnRate / RemoteVehicleMotion.UpdatesPerSecond;
        var velocityRotation = Headings.CreateRotation((turnAngle + turnBetweenUpdates) / 2);
        var targetPosition = lastPose.Position + Vector3.Transform(motion.Velocity, velocityRotation) * seconds;
        return MapLimits.LimitMovement(lastPose.Position, targetPosition, seconds);
    }
}
