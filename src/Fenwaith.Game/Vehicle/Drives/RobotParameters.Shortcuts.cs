namespace Fenwaith.Game;

// Older names for the robot's settings, the particles of its engines and the objects near its body. New code uses these directly.
public abstract partial class RobotParameters
{
    public float VehicleRotationSpeed { get => TurnSpeed; set => TurnSpeed = value; }
    public float VehicleAutoRotationSpeed { get => FullThrottleTurnSpeed; set => FullThrottleTurnSpeed = value; }
    public float AccelerationSpeed { get => Acceleration; set => Acceleration = value; }
    public float DeccelerationSpeed { get => Deceleration; set => Deceleration = value; }
    public float IdleEngineParticleSpeed { get => Engines.IdleParticleSpeed; set => Engines.IdleParticleSpeed = value; }
    public float BusyEngineParticleSpeed { get => Engines.BusyParticleSpeed; set => Engines.BusyParticleSpeed = value; }
    public IReadOnlyList<Emitter> LeftEngineEffect { get => Engines.Left; set => Engines.Left = value; }
    public IReadOnlyList<Emitter> RightEngineEffect { get => Engines.Right; set => Engines.Right = value; }
    public IReadOnlyList<Emitter> MiddleEngineEffect { get => Engines.Middle; set => Engines.Middle = value; }
    public IReadOnlyList<Emitter> DusttrailEffect { get => Engines.Dust; set => Engines.Dust = value; }
    public void EnableDusttrailEffect() => Engines.SetDust(isEmitting: true);
    public void DisableDusttrailEffect() => Engines.SetDust(isEmitting: false);
    public void DisableEffectIfRobotDestroyed() => Engines.Stop();
    public void IncrementActiveColliders() => ChangeNearbyObjectCount(1);
    public void DecrementActiveColliders() => ChangeNearbyObjectCount(-1);
    public void ResetActiveColliders() => Motion.ForgetNearbyObjects(IsDriving);
}
