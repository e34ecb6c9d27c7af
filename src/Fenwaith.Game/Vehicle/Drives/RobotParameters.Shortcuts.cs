namespace Fenwaith.Game;

// Shortcuts to the particles of the robot's engines, and to the objects near its body. New code uses these directly.
public abstract partial class RobotParameters
{
    public float IdleEngineParticleSpeed { get => Engines.IdleParticleSpeed; set => Engines.IdleParticleSpeed = value; }
    public float BusyEngineParticleSpeed { get => Engines.BusyParticleSpeed; set => Engines.BusyParticleSpeed = value; }
    public IReadOnlyList<Emitter> LeftEngineEffect { get => Engines.Left; set => Engines.Left = value; }
    public IReadOnlyList<Emitter> RightEngineEffect { get => Engines.Right; set => Engines.Right = value; }
    public IReadOnlyList<Emitter> MiddleEngineEffect { get => Engines.Middle; set => Engines.Middle = value; }
    public IReadOnlyList<Emitter> DusttrailEffect { get => Engines.Dust; set => Engines.Dust = value; }
    public void EnableDusttrailEffect() => Engines.SetDust(isEmitting: true);
    public void DisableDusttrailEffect() => Engines.SetDust(isEmitting: false);
    public void DisableEffectIfRobotDestroyed() => Engines.Stop();
    public void IncrementActiveColliders() => Hull.ChangeNearbyObjectCount(1, IsDriving);
    public void DecrementActiveColliders() => Hull.ChangeNearbyObjectCount(-1, IsDriving);
    public void ResetActiveColliders() => Hull.ForgetNearbyObjects(IsDriving);
}
