namespace Fenwaith.Content;

/// <summary>Sets the name of the scene that shows the map of a <see cref="MapDesign"/>.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class MapSceneAttribute(string sceneName) : Attribute
{
    public string SceneName { get; } = sceneName;
}
