namespace Fenwaith.Engine;

/// <summary>An animation. Its pose function gets the <see cref="Animator"/>'s node and the progress from 0 to 1.</summary>
public sealed record Animation(float Seconds, Action<Node, float> Pose, bool Loops = false);

/// <summary>
/// Plays animations on a node, chosen by the name of a state or by the value of a parameter. The state "" is the default animation, such as
/// a recoil.
/// </summary>
/// <param name="playsAtOnce">Whether the default animation plays whenever the node becomes live.</param>
public sealed class Animator(bool playsAtOnce = false) : Component, IEnumerable
{
    private readonly Dictionary<string, Animation> _byState = [];
    private readonly Dictionary<(string, int), Animation> _byValue = [];
    private readonly Dictionary<string, int> _values = [];
    private Animation? _playing, _next;
    private float _position, _secondsUntilNext;
    private bool _startsWhenLive;

    public void Add(string state, Animation motion) => _byState[state] = motion;
    public void Add(string parameter, int value, Animation motion) => _byValue[(parameter, value)] = motion;

    /// <summary>
    /// Sets a parameter and plays the animation for its new value. Does nothing if the value stays the same: to replay the animation for 1,
    /// set 0 and then 1.
    /// </summary>
    public void Set(string parameter, int value)
    {
        if (Get(parameter) == value) return;
        _values[parameter] = value;
        if (!_byValue.TryGetValue((parameter, value), out var motion)) return;
        if (SwitchDelay > 0 && _playing != null) (_next, _secondsUntilNext) = (motion, SwitchDelay);
        else Begin(motion);
    }

    public int Get(string parameter) => _values.GetValueOrDefault(parameter);

    /// <summary>Plays the animation of a state from the beginning. Does nothing if the state is unknown.</summary>
    public void Play(string state = "")
    {
        if (_byState.TryGetValue(state, out var motion)) Begin(motion);
    }

    public void Stop() => (_playing, _next) = (null, null);

    /// <summary>Playback speed. Negative values play animations backwards.</summary>
    public float Speed { get; set; } = 1;

    /// <summary>Seconds for which the current animation keeps playing after a parameter has changed.</summary>
    public float SwitchDelay { get; set; }

    /// <summary>Whether all animations repeat, even those that don't loop by themselves.</summary>
    public bool Loops { get; set; }

    /// <summary>Duration of the default animation in seconds.</summary>
    public float Length => _byState.TryGetValue("", out var motion) ? motion.Seconds : 0;
    public bool IsPlaying => _playing != null;
    public bool IsChanging => _next != null;

    private void Begin(Animation motion)
    {
        (_playing, _next, _position) = (motion, null, Speed < 0 ? motion.Seconds : 0);
        _startsWhenLive = !IsLive; // on a hidden node, the animation starts once the node becomes live
        if (IsLive) ApplyPose(motion);
    }

    private void ApplyPose(Animation? motion) =>
        motion?.Pose(Node, motion.Seconds <= 0 ? 1 : Math.Clamp(_position / motion.Seconds, 0, 1));

    internal void Advance(float seconds)
    {
        if (_next != null && (_secondsUntilNext -= seconds) <= 0) Begin(_next);
        if (_playing is not { } motion) return;
        if (_startsWhenLive) ApplyPose(motion); // some animations read the node's position when they start
        _startsWhenLive = false;
        _position += seconds * Speed;
        var isOver = Speed < 0 ? _position <= 0 : _position >= motion.Seconds;
        if (isOver && (motion.Loops || Loops) && motion.Seconds > 0)
        {
            _position = (_position % motion.Seconds + motion.Seconds) % motion.Seconds;
            isOver = false;
        }
        ApplyPose(motion);
        if (isOver && _playing == motion) _playing = null;
    }

    internal override void WentLive()
    {
        Drawables.Animators.Add(this);
        if (playsAtOnce) Play();
    }

    internal override void WentOff() => Drawables.Animators.Remove(this);

    IEnumerator IEnumerable.GetEnumerator() => _byState.Values.Concat(_byValue.Values).GetEnumerator();
}
