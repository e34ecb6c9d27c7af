namespace Fenwaith.Engine;

/// <summary>A movement of some seconds. The pose gets the node of the <see cref="Motions"/> and 0 to 1.</summary>
public sealed record Motion(float Seconds, Action<Node, float> Pose, bool Loops = false);

/// <summary>Movements of a node by state name or by the value of a parameter. The one named "" is the plain one of recoils and swings.</summary>
public sealed class Motions : Component, IEnumerable
{
    public void Add(string state, Motion motion) { }
    public void Add(string parameter, int value, Motion motion) { }

    /// <summary>Acts at once and only on a change.</summary>
    public void Set(string parameter, int value) { }
    public int Get(string parameter) => 0;

    /// <summary>Plays from the beginning; an unknown state does nothing.</summary>
    public void Play(string state = "") { }
    public void Stop() { }
    public void Rewind() { }

    public float Speed { get; set; } = 1;

    /// <summary>Seconds that the old motion runs on after a changed value.</summary>
    public float Blend { get; set; }
    public bool Loops { get; set; }

    /// <summary>Seconds of the motion "".</summary>
    public float Length => 0;
    public bool IsPlaying => false;
    public bool IsChanging => false;

    IEnumerator IEnumerable.GetEnumerator() => Array.Empty<Motion>().GetEnumerator();
}
