namespace Fenwaith.Engine;

/// <summary>
/// Marks component classes and interfaces whose instances are listed in <see cref="Registry{T}"/>, so that they can be found without
/// searching the scene.
/// </summary>
public interface IRegistered
{
    /// <summary>Sort order in <see cref="Registry{T}.All"/>, lowest first.</summary>
    int SortOrder => 0;
}
