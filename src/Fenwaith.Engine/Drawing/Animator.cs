namespace Fenwaith.Engine;

/// <summary>An animation. Its pose function gets the animated node and the progress from 0 to 1.</summary>
public sealed record Animation(float Seconds, Action<Node, float> Pose, bool Loops = false);

/// <summary>Plays animations on a node, one at a time.</summary>
/// <remarks>
/// <see cref="Play"/> starts the animation of a state at once. <see cref="Set"/> changes a parameter, and starts the
/// animation for its new value: a notice, for example, slides in when its "state" changes from 0 to 1.
/// </remarks>
/// <param name="autoPlay">Whether the default animation plays whenever the node becomes live.</param>
public sealed class Animator(bool autoPlay = false) : Component, IEnumerable
{
    private const string DefaultState = "";

    private readonly Dictionary<string, Animation> _animationsByState = [];
    private readonly Dictionary<(string Parameter, int Value), Animation> _animationsByValue = [];
    private readonly Dictionary<string, int> _values = [];
    private Animation? _currentAnimation, _nextAnimation;
    private float _playbackSeconds; // position in the current animation
    private float _secondsUntilNext;

    /// <summary>Whether the animation was chosen while the node was disabled, and starts once it is live.</summary>
    private bool _startsWhenLive;

    /// <summary>Playback speed. Negative values play animations backwards.</summary>
    public float Speed { get; set; } = 1;

    /// <summary>How long the current animation keeps playing after <see cref="Set"/> has chosen another one.</summary>
    public float SwitchDelay { get; set; }

    /// <summary>Whether all animations repeat, even those that don't loop by themselves.</summary>
    public bool Loops { get; set; }

    public bool IsPlaying => _currentAnimation != null;
    public bool IsChanging => _nextAnimation != null;

    public void Add(Animation animation) => Add(DefaultState, animation);
    public void Add(string state, Animation animation) => _animationsByState[state] = animation;
    public void Add(string parameter, int value, Animation animation) =>
        _animationsByValue[(parameter, value)] = animation;

    /// <summary>Sets a parameter, and plays the animation for the new value. The same value does nothing.</summary>
    public void Set(string parameter, int value)
    {
        if (GetParameter(parameter) == value) return;
        _values[parameter] = value;
        if (!_animationsByValue.TryGetValue((parameter, value), out var animation)) return;
        if (SwitchDelay <= 0 || _currentAnimation == null)
        {
            Begin(animation);
            return;
        }
        _nextAnimation = animation;
        _secondsUntilNext = SwitchDelay;
    }

    public int GetParameter(string parameter) => _values.GetValueOrDefault(parameter);

    /// <summary>Plays the animation of a state from the beginning. Does nothing if the state is unknown.</summary>
    public void Play(string state = DefaultState)
    {
        if (_animationsByState.TryGetValue(state, out var animation)) Begin(animation);
    }

    public void Stop() => (_currentAnimation, _nextAnimation) = (null, null);

    private void Begin(Animation animation)
    {
        _currentAnimation = animation;
        _nextAnimation = null;
        _playbackSeconds = Speed < 0 ? animation.Seconds : 0;
        _startsWhenLive = !IsLive;
        if (IsLive) ApplyPose(animation);
    }

    private void ApplyPose(Animation animation)
    {
        var progress = animation.Seconds <= 0 ? 1 : Math.Clamp(_playbackSeconds / animation.Seconds, 0, 1);
        animation.Pose(Node, progress);
    }

    internal void Advance(float seconds)
    {
        if (_nextAnimation != null)
        {
            _secondsUntilNext -= seconds;
            if (_secondsUntilNext <= 0) Begin(_nextAnimation);
        }

        if (_currentAnimation is not { } animation) return;
        // Apply the first pose, too, because some animations read the node's position then.
        if (_startsWhenLive) ApplyPose(animation);
        _startsWhenLive = false;
        _playbackSeconds += seconds * Speed;
        var hasEnded = Speed < 0 ? _playbackSeconds <= 0 : _playbackSeconds >= animation.Seconds;
        var repeats = (animation.Loops || Loops) && animation.Seconds > 0;
        if (hasEnded && repeats)
        {
            // Keep the time that is left over. Backwards, the remainder is negative, and counts from the end.
            var remainder = _playbackSeconds % animation.Seconds;
            _playbackSeconds = (remainder + animation.Seconds) % animation.Seconds;
        }
        ApplyPose(animation);
        if (hasEnded && !repeats && _currentAnimation == animation) _currentAnimation = null;
    }

    internal override void OnActivated()
    {
        Drawables.Animators.Add(this);
        if (autoPlay) Play();
    }

    internal override void OnDeactivated() => Drawables.Animators.Remove(this);

    /// <summary>Only lets animations be listed in braces after the constructor.</summary>
    IEnumerator IEnumerable.GetEnumerator() =>
        _animationsByState.Values.Concat(_animationsByValue.Values).GetEnumerator();
}
