namespace Fenwaith.Content;

/// <summary>Names the scene of the map that this <see cref="MapDesign"/> builds.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class MapSceneAttribute(string scene) : Attribute
{
    public string Scene { get; } = scene;
}
