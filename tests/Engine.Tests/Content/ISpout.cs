namespace Engine.Tests.Content;

/// <summary>Lets content refer to a component by an interface.</summary>
public interface ISpout;
