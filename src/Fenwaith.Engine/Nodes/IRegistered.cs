namespace Fenwaith.Engine;

/// <summary>
/// Marks component classes and interfaces whose instances are listed in <see cref="Registry{T}"/>, so that they can be found without
/// searching the scene.
/// </summary>
public interface IRegistered
{
    /// <summary>Determines the component's position in <see cref="Registry{T}.All"/>: components with lower values come first.</summary>
    int SortOrder => 0;
}
