namespace Fenwaith.Game;

/// <summary>Starts and stops a group of emitters together.</summary>
public sealed class ParticlesController
{
    /// <summary>What this class last did with the emitters. NA if it has left them as they were.</summary>
    private enum State { NA, Started, Stopped }

    private readonly List<Emitter> _emitters = [];
    private State _state;

    /// <param name="objectWithChildParticles">The node with the emitters. Includes hidden ones and those of child nodes.</param>
    public ParticlesController(Node? objectWithChildParticles)
    {
        if (objectWithChildParticles == null) Log.Warn("Undefined emitorParent");
        else objectWithChildParticles.GetBelow(_emitters);
    }

    public void Play() => SetState(State.Started);
    public void Stop() => SetState(State.Stopped);
    public void SetPlaying(bool isPlaying) => SetState(isPlaying ? State.Started : State.Stopped);

    /// <summary>Restores the state in which this class last left the emitters, after something else has changed it.</summary>
    public void RestoreState()
    {
        var wasStarted = _state == State.Started;
        _state = State.NA;
        SetPlaying(wasStarted);
    }

    public string GetState() => _state.ToString();
    public void Clear() => _emitters.Clear();

    private void SetState(State state)
    {
        if (_state == state) return;
        _state = state;
        foreach (var emitter in _emitters)
        {
            if (state == State.Started) emitter.Play();
            else emitter.Stop();
        }
    }
}
