namespace Fenwaith.Content;

/// <summary>A burst of sparks from the centre of an element, for example when something has been completed.</summary>
public static class LightBurst
{
    private const int Sparks = 18;
    private const float DurationSeconds = 1.1f, MaxDistance = 120, SparkSize = 11;

    private static readonly Color[] _colors = [Theme.Action, Theme.Good, Color.White];

    public static Node Build(out Animator burst)
    {
        Node[] sparks = [.. Enumerable.Range(0, Sparks).Select(Spark)];
        var fade = new Fade();
        var all = new Node("Sparks", on: false) { fade }.Fill().And(sparks);
        burst = new() { { "", new(DurationSeconds, Fly) } };
        return new Node("Burst") { burst }.Fill().And(all);

        static Node Spark(int place)
        {
            var light = new RoundBox { Radius = SparkSize / 2, Color = _colors[place % _colors.Length] };
            return new Node("Spark", size: new(SparkSize)) { light }.Pin(0.5f, 0.5f);
        }

        void Fly(Node _, float share)
        {
            all.IsOn = share is > 0 and < 1;
            fade.Opacity = 2 * (1 - share);
            for (var i = 0; i < sparks.Length; i++)
            {
                var (sine, cosine) = MathF.SinCos(i * MathF.Tau / sparks.Length);
                // fast at first; every second spark flies less far
                var way = MaxDistance * (1 - MathF.Pow(1 - share, 3)) * (i % 2 == 0 ? 1 : 0.62f);
                sparks[i].Area.Shift = new Vector2(cosine, sine) * way;
                sparks[i].LocalScale = new(1 - share * 0.7f);
            }
        }
    }
}
