namespace Fenwaith.Engine;

/// <summary>A sound made in code: samples from -1 to 1.</summary>
public sealed class Sound(string name, int rate, float[] samples)
{
    public string Name { get; } = name;
    public float Seconds => (float)Samples.Length / Rate;
    internal int Rate { get; } = rate;
    internal float[] Samples { get; } = samples;
}
