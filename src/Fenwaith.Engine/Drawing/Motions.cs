namespace Fenwaith.Engine;

/// <summary>A movement of some seconds. The pose gets the node of the <see cref="Motions"/> and 0 to 1.</summary>
public sealed record Motion(float Seconds, Action<Node, float> Pose, bool Loops = false);

/// <summary>
/// Movements of a node by state name or by the value of a parameter. The one named "" is the plain one of recoils and swings.
/// </summary>
/// <param name="playsAtOnce">The plain one begins whenever the node comes on.</param>
public sealed class Motions(bool playsAtOnce = false) : Component, IEnumerable
{
    private readonly Dictionary<string, Motion> _byState = [];
    private readonly Dictionary<(string, int), Motion> _byValue = [];
    private readonly Dictionary<string, int> _values = [];
    private Motion? _playing, _next;
    private float _at, _untilNext;
    private bool _isAwaited;

    public void Add(string state, Motion motion) => _byState[state] = motion;
    public void Add(string parameter, int value, Motion motion) => _byValue[(parameter, value)] = motion;

    /// <summary>Acts at once and only on a change, so 0 and then 1 in one call starts the motion of 1 again.</summary>
    public void Set(string parameter, int value)
    {
        if (Get(parameter) == value) return;
        _values[parameter] = value;
        if (!_byValue.TryGetValue((parameter, value), out var motion)) return;
        if (Blend > 0 && _playing != null) (_next, _untilNext) = (motion, Blend);
        else Begin(motion);
    }

    public int Get(string parameter) => _values.GetValueOrDefault(parameter);

    /// <summary>Plays from the beginning; an unknown state does nothing.</summary>
    public void Play(string state = "")
    {
        if (_byState.TryGetValue(state, out var motion)) Begin(motion);
    }

    public void Stop() => (_playing, _next) = (null, null);

    /// <summary>Below 0 it runs backwards.</summary>
    public float Speed { get; set; } = 1;

    /// <summary>Seconds that the old motion runs on after a changed value.</summary>
    public float Blend { get; set; }

    /// <summary>Repeats the plain motion, whatever it says itself.</summary>
    public bool Loops { get; set; }

    /// <summary>Seconds of the plain motion.</summary>
    public float Length => _byState.TryGetValue("", out var motion) ? motion.Seconds : 0;
    public bool IsPlaying => _playing != null;
    public bool IsChanging => _next != null;

    private void Begin(Motion motion)
    {
        (_playing, _next, _at) = (motion, null, Speed < 0 ? motion.Seconds : 0);
        _isAwaited = !IsLive; // on a hidden node it begins when the node comes on
        if (IsLive) Show(motion);
    }

    private void Show(Motion? motion) => motion?.Pose(Node, motion.Seconds <= 0 ? 1 : Math.Clamp(_at / motion.Seconds, 0, 1));

    internal void Advance(float seconds)
    {
        if (_next != null && (_untilNext -= seconds) <= 0) Begin(_next);
        if (_playing is not { } motion) return;
        if (_isAwaited) Show(motion); // a motion may ask at its beginning where the node stands
        _isAwaited = false;
        _at += seconds * Speed;
        var isOver = Speed < 0 ? _at <= 0 : _at >= motion.Seconds;
        if (isOver && (motion.Loops || Loops) && motion.Seconds > 0)
        {
            _at = (_at % motion.Seconds + motion.Seconds) % motion.Seconds;
            isOver = false;
        }
        Show(motion);
        if (isOver && _playing == motion) _playing = null;
    }

    internal override void WentLive()
    {
        Drawing.Moving.Add(this);
        if (playsAtOnce) Play();
    }

    internal override void WentOff() => Drawing.Moving.Remove(this);

    IEnumerator IEnumerable.GetEnumerator() => _byState.Values.Concat(_byValue.Values).GetEnumerator();
}
