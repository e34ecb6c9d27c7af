namespace Fenwaith.Engine;

/// <summary>Lets all wheels of a body act on its velocity, just before each physics step.</summary>
/// <remarks>
/// Each wheel has two forces: the suspension pushes the body up, and friction drives it and keeps it from sliding
/// sideways. The friction depends on the body's speed, which in turn depends on the friction of all wheels. So every
/// wheel starts with the friction that it had in the last step. Then the wheels correct it several times, one after the
/// other, and get closer to the solution each time.
/// </remarks>
internal sealed class WheelSolver
{
    private const int Iterations = 4;

    /// <summary>A vehicle slides if this fraction of its weight rests on steep rock, whatever bears the rest.</summary>
    private const float SlidingWeightFraction = 0.35f;

    private readonly List<Wheel> _wheels = [];
    private float _frictionFactor = 1; // the fraction of their friction that the wheels have in the next step
    private bool _startsBackwards;

    public bool IsEmpty => _wheels.Count == 0;

    public void Add(Wheel wheel) => _wheels.Add(wheel);
    public void Remove(Wheel wheel) => _wheels.Remove(wheel);

    public void Step(Body body)
    {
        if (_wheels.Count == 0) return;
        var start = new BodyMotion(body);
        var motion = start;
        foreach (var wheel in _wheels) wheel.State.BeginStep(body, start, ref motion, _wheels.Count, _frictionFactor);
        SolveFriction(ref motion);
        foreach (var wheel in _wheels) wheel.State.EndStep(motion);
        motion.CopyTo(body);
        _frictionFactor = GetFrictionFactor(); // for the next step, because it depends on the load on all wheels
    }

    /// <summary>Corrects the friction of all wheels, in alternating order, or the vehicle would pull aside.</summary>
    private void SolveFriction(ref BodyMotion motion)
    {
        _startsBackwards = !_startsBackwards;
        var isBackwards = _startsBackwards;
        for (var iteration = 0; iteration < Iterations; iteration++)
        {
            for (var i = 0; i < _wheels.Count; i++)
            {
                var index = isBackwards ? _wheels.Count - 1 - i : i;
                _wheels[index].State.CorrectFriction(ref motion);
            }
            isBackwards = !isBackwards;
        }
    }

    /// <summary>The more of the body's weight rests on steep rock, the less friction its wheels have.</summary>
    private float GetFrictionFactor()
    {
        var (totalLoad, slidingLoad) = (0f, 0f);
        foreach (var wheel in _wheels)
        {
            totalLoad += wheel.State.Load;
            slidingLoad += wheel.State.SlidingLoad;
        }
        return 1 - Math.Clamp(slidingLoad / (SlidingWeightFraction * MathF.Max(totalLoad, 1)), 0, 1);
    }
}
