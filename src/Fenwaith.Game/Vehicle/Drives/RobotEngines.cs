namespace Fenwaith.Game;

/// <summary>The particles of a robot's engines, and the dust that the robot throws up.</summary>
public sealed class RobotEngines
{
    public float IdleParticleSpeed { get; set; } = 1;
    public float BusyParticleSpeed { get; set; } = 4;
    public IReadOnlyList<Emitter> Left { get; set; } = [];
    public IReadOnlyList<Emitter> Right { get; set; } = [];
    public IReadOnlyList<Emitter> Middle { get; set; } = [];
    public IReadOnlyList<Emitter> Dust { get; set; } = [];

    /// <summary>Shows the engines on the outer side of a turn as busy, and all engines while the robot moves forwards.</summary>
    public void Animate(float throttle, float steering)
    {
        SetBusy(Left, throttle > 0 || steering > 0);
        SetBusy(Right, throttle > 0 || steering < 0);
        SetBusy(Middle, throttle > 0);
    }

    public void SetDust(bool isEmitting) => SetEmitting(Dust, isEmitting);

    public void Stop()
    {
        SetEmitting(Dust, isEmitting: false);
        SetEmitting(Middle, isEmitting: false);
        SetEmitting(Left, isEmitting: false);
        SetEmitting(Right, isEmitting: false);
    }

    private void SetBusy(IReadOnlyList<Emitter> engines, bool isBusy)
    {
        foreach (var engine in engines) engine.StartSpeed = isBusy ? BusyParticleSpeed : IdleParticleSpeed;
    }

    private static void SetEmitting(IReadOnlyList<Emitter> emitters, bool isEmitting)
    {
        foreach (var emitter in emitters) emitter.IsEmitting = isEmitting;
    }
}
