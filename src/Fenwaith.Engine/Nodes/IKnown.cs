namespace Fenwaith.Engine;

/// <summary>
/// Marks a component class or an interface of components whose instances are listed in <see cref="Known{T}"/>, so that they are found
/// without searching the scene.
/// </summary>
public interface IKnown
{
    /// <summary>Sort order in <see cref="Known{T}.All"/>, lowest first.</summary>
    int Place => 0;
}
