namespace Fenwaith.Content;

/// <summary>Says for which map a land is made, by the name of its scene.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class LandOfAttribute(string scene) : Attribute
{
    public string Scene { get; } = scene;
}
