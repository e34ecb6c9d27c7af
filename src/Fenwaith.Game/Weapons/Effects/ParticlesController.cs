namespace Fenwaith.Game;

/// <summary>Starts and stops a group of emitters together.</summary>
public sealed class ParticlesController
{
    private enum State { NA, Started, Stopped }

    private readonly List<Emitter> particles = [];
    private State particlesState;

    /// <param name="objectWithChildParticles">The node with the emitters. Those of its children belong to the group too, even if
    /// hidden.</param>
    public ParticlesController(Node? objectWithChildParticles)
    {
        if (objectWithChildParticles == null) FWDebug.LogWarning("Undefined emitorParent");
        else objectWithChildParticles.GetBelow(particles);
    }

    public void Play() => Switch(State.Started);
    public void Stop() => Switch(State.Stopped);

    /// <summary>Starts or stops the emitters as they were, after something else has switched them.</summary>
    public void RestoreState()
    {
        var state = particlesState;
        particlesState = State.NA;
        Switch(state == State.Started ? State.Started : State.Stopped);
    }

    public string GetState() => particlesState.ToString();
    public void Clear() => particles.Clear();

    private void Switch(State state)
    {
        if (particlesState == state) return;
        particlesState = state;
        foreach (var emitter in particles)
        {
            if (state == State.Started) emitter.Play();
            else emitter.Stop();
        }
    }
}
