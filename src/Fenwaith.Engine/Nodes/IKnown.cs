namespace Fenwaith.Engine;

/// <summary>
/// Marks a component class or an interface of components whose instances are listed in <see cref="Registry{T}"/>, so that they are found
/// without searching the scene.
/// </summary>
public interface IKnown
{
    /// <summary>Sort order in <see cref="Registry{T}.All"/>, lowest first.</summary>
    int SortOrder => 0;
}
