namespace Fenwaith.Game;

/// <summary>Starts and stops a group of emitters together.</summary>
public sealed class ParticlesController
{
    private enum State { NA, Started, Stopped }

    private readonly List<Emitter> particles = [];
    private State particlesState;

    /// <param name="objectWithChildParticles">The node with the emitters. Emitters of its child nodes are included, even if they are
    /// hidden.</param>
    public ParticlesController(Node? objectWithChildParticles)
    {
        if (objectWithChildParticles == null) Log.Warn("Undefined emitorParent");
        else objectWithChildParticles.GetBelow(particles);
    }

    public void Play() => SetState(State.Started);
    public void Stop() => SetState(State.Stopped);

    /// <summary>Restores the state in which this class last left the emitters, after something else has changed it.</summary>
    public void RestoreState()
    {
        var state = particlesState;
        particlesState = State.NA;
        SetState(state == State.Started ? State.Started : State.Stopped);
    }

    public string GetState() => particlesState.ToString();
    public void Clear() => particles.Clear();

    private void SetState(State state)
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
