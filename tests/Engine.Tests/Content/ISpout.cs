namespace Engine.Tests.Content;

/// <summary>Something that pours.</summary>
public interface ISpout;
