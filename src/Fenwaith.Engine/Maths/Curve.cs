namespace Fenwaith.Engine;

/// <summary>A piecewise linear function defined by keys. It is constant before the first key and after the last one.</summary>
public sealed class Curve(params (float X, float Y)[] keys)
{
    private readonly (float X, float Y)[] _keys = [.. keys.OrderBy(static key => key.X)];

    public float Evaluate(float x)
    {
        if (_keys.Length == 0) return 0;
        if (x <= _keys[0].X) return _keys[0].Y;
        for (var i = 1; i < _keys.Length; i++)
        {
            var (previous, next) = (_keys[i - 1], _keys[i]);
            if (x < next.X) return previous.Y + (next.Y - previous.Y) * (x - previous.X) / (next.X - previous.X);
        }
        return _keys[^1].Y;
    }
}
