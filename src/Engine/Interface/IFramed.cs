namespace Engine.Interface;

/// <summary>Marks components that live in a frame: an object gets one with the first of them.</summary>
internal interface IFramed;
