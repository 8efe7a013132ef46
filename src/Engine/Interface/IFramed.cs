namespace Engine.Interface;

/// <summary>Marks components that need a frame. An object gets its frame with the first of them.</summary>
internal interface IFramed;
