namespace Fenwaith.Game;

/// <summary>A text field that can show what is wrong with its text, without changing it.</summary>
public interface IEntryField
{
    TextEntry Entry { get; }
    void Refuse(string reason);

    /// <summary>Removes the error.</summary>
    void Accept();
}
