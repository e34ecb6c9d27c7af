namespace Fenwaith.Engine;

/// <summary>An animation. Its pose function gets the node of the <see cref="Animator"/>, and the progress from 0 to 1.</summary>
public sealed record Animation(float Seconds, Action<Node, float> Pose, bool Loops = false);

/// <summary>
/// Animations of a node, played by the name of a state or by the value of a parameter. The one named "" is the default, for example of a
/// recoil.
/// </summary>
/// <param name="playsAtOnce">Whether the default animation starts whenever the node becomes live.</param>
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
    /// Sets a parameter and starts its animation. Nothing happens if the value is the same, so set 0 and then 1 to restart the animation of
    /// 1.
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

    /// <summary>Plays an animation from its start. An unknown state does nothing.</summary>
    public void Play(string state = "")
    {
        if (_byState.TryGetValue(state, out var motion)) Begin(motion);
    }

    public void Stop() => (_playing, _next) = (null, null);

    /// <summary>Playback speed. Below 0 animations run backwards.</summary>
    public float Speed { get; set; } = 1;

    /// <summary>Seconds for which the old animation goes on after a parameter has changed.</summary>
    public float SwitchDelay { get; set; }

    /// <summary>Repeats all animations, even those that don't loop by themselves.</summary>
    public bool Loops { get; set; }

    /// <summary>Duration of the default animation in seconds.</summary>
    public float Length => _byState.TryGetValue("", out var motion) ? motion.Seconds : 0;
    public bool IsPlaying => _playing != null;
    public bool IsChanging => _next != null;

    private void Begin(Animation motion)
    {
        (_playing, _next, _position) = (motion, null, Speed < 0 ? motion.Seconds : 0);
        _startsWhenLive = !IsLive; // on a hidden node it starts when the node becomes live
        if (IsLive) Show(motion);
    }

    private void Show(Animation? motion) => motion?.Pose(Node, motion.Seconds <= 0 ? 1 : Math.Clamp(_position / motion.Seconds, 0, 1));

    internal void Advance(float seconds)
    {
        if (_next != null && (_secondsUntilNext -= seconds) <= 0) Begin(_next);
        if (_playing is not { } motion) return;
        if (_startsWhenLive) Show(motion); // an animation may read at its start where the node is
        _startsWhenLive = false;
        _position += seconds * Speed;
        var isOver = Speed < 0 ? _position <= 0 : _position >= motion.Seconds;
        if (isOver && (motion.Loops || Loops) && motion.Seconds > 0)
        {
            _position = (_position % motion.Seconds + motion.Seconds) % motion.Seconds;
            isOver = false;
        }
        Show(motion);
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
