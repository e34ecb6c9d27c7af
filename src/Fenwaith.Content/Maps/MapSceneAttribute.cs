namespace Fenwaith.Content;

/// <summary>Specifies the scene that shows a <see cref="MapDesign"/>.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class MapSceneAttribute(string sceneName) : Attribute
{
    public string SceneName { get; } = sceneName;
}
